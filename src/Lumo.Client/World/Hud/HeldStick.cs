using Lumo.Character;

namespace Lumo.App;

/// <summary>Above a sheet, a stick for the finger that rests on the world beside it.</summary>
public sealed class HeldStick
{
    const float FadeSeconds = 0.2f;

    readonly UiGroup _group;
    readonly JoyStick _stick;
    PointerEvent? _finger;
    bool _steers;

    /// <param name="world">The area on which a finger can rest.</param>
    /// <param name="group">Holds the stick, which is out of sight until then.</param>
    /// <param name="seconds">After which the stick comes.</param>
    public HeldStick(UI_Event world, UiGroup group, float seconds)
    {
        (_group, _stick) = (group, group.InChildren<JoyStick>(inactive: true)!);
        world.pointDown_event += e => Await(e, seconds).Forget();
        world.pointUp_event += Release;
        world.drag_event += e =>
        {
            if (_steers) _stick.PanelOnDrag(e);
        };
        Show(false, 0);
    }

    /// <summary>Its sheet goes.</summary>
    public void Drop() => (_finger, _steers) = (null, false);

    async Task Await(PointerEvent finger, float seconds)
    {
        _stick.Rect.ScreenToLocal(finger.PressPosition, out var place);
        if (place.Y > _stick.Rect.Area.Y + _stick.Rect.Area.Height) return;
        _finger = finger;
        await Wait.Seconds(seconds);
        if (_finger != finger || !_stick) return;
        Show(true, FadeSeconds);
        _stick.PanelOnPointerDown(finger);
    }

    void Release(PointerEvent e)
    {
        if (e != _finger) return;
        if (_steers) _stick.PanelOnPointerUp(e);
        _finger = null;
        Show(false, FadeSeconds);
    }

    void Show(bool show, float seconds)
    {
        _steers = show;
        _group.BlocksPointers = false;
        _group.FadeTo(show ? 1 : 0, seconds);
    }
}
