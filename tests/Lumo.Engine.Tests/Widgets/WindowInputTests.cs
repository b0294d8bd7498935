using SDL;

namespace Lumo.Engine.Tests.Widgets;

public class WindowInputTests() : WidgetTest(Output.Offscreen)
{
    [Fact]
    public void A_click_that_the_window_system_repeats_counts_once_and_a_double_click_twice()
    {
        NewButton("a", 400, 400).CountsTwice = true;
        var at = Display.ToWindow(new Vector2(500, 500));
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
}
