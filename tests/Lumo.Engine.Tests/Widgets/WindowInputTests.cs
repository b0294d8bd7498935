/*
 * Hands hand-made SDL events to WindowInput and checks what comes out as clicks, axes and keys.
 * The events carry their own time, place and modifiers, so cases that depend on a window system or
 * a keyboard layout can be played without either.
 */
using SDL;

namespace Lumo.Engine.Tests.Widgets;

public class WindowInputTests() : WidgetTest(Output.Offscreen)
{
    [Fact]
    public void A_click_that_the_window_system_repeats_counts_once_and_a_double_click_twice()
    {
        NewButton("a", 400, 400).CountsTwice = true;
        var at = Display.ToWindow(new Vector2(500, 500));
        // The click at 1001 repeats the one at 1000 and is dropped, whereas the one at 1080 is a
        // real second click. CountsTwice lets the button hear both.
        foreach (var millisecond in new ulong[] { 1000, 1001, 1080 })
        {
            foreach (var down in new[] { true, false })
            {
                var button = new SDL_MouseButtonEvent
                {
                    type = down ? SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN : SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP,
                    down = down,
                    button = 1,
                    x = at.X,
                    y = at.Y,
                    timestamp = millisecond * 1_000_000
                };
                WindowInput.Take(new SDL_Event { button = button });
            }
        }

        Settle();
        AssertHeard("a, a");
    }

    [Fact]
    public void On_a_french_keyboard_the_places_steer_the_letters_command_and_no_key_sticks()
    {
        Press(SDL_Scancode.SDL_SCANCODE_W, SDL_Keycode.SDLK_Z);
        Assert.Equal(1, Input.Axis("Vertical"));
        // Ctrl went down meanwhile. The release has to be taken even so, or the axis would stay at
        // 1.
        Press(SDL_Scancode.SDL_SCANCODE_W, SDL_Keycode.SDLK_Z, down: false, SDL_Keymod.SDL_KMOD_LCTRL);
        Assert.Equal(0, Input.Axis("Vertical"));
        // The key at the place of Q writes A here, and a command goes by the letter.
        Press(SDL_Scancode.SDL_SCANCODE_Q, SDL_Keycode.SDLK_A, down: true, SDL_Keymod.SDL_KMOD_LCTRL);
        Assert.True(Input.KeyDown(Key.A));
    }

    static void Press(SDL_Scancode place, SDL_Keycode letter, bool down = true, SDL_Keymod with = 0)
    {
        var type = down ? SDL_EventType.SDL_EVENT_KEY_DOWN : SDL_EventType.SDL_EVENT_KEY_UP;
        var key = new SDL_KeyboardEvent { type = type, scancode = place, key = letter, mod = with, down = down };
        // SDL_Event is a union whose members begin with the type, so setting one member also sets
        // the type of the event.
        WindowInput.Take(new SDL_Event { key = key });
        Loop.Step();
    }
}
