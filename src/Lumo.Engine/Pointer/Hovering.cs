namespace Lumo.Engine;

/// <summary>Knows the control under the mouse.</summary>
static class Hovering
{
    /// <summary>Under a resting mouse things move too, but it is enough to look now and then.</summary>
    const int RestingFrames = 6;

    static Vector2? _lookedAt;

    static Hovering() => Loop.OnReset(() => (Mouse, _lookedAt, Over) = (null, null, null));

    /// <summary>None outside the window.</summary>
    public static Vector2? Mouse { get; set; }

    public static Selectable? Over { get; private set; }

    public static void Update()
    {
        if (Input.TouchCount > 0 || (Mouse == _lookedAt && Clock.Frame % RestingFrames != 0)) return;
        _lookedAt = Mouse;
        var control = Mouse is { } at ? Handlers.Nearest<Selectable>(HitTest.At(at, out _)) : null;
        Over = control == null ? null : Handlers.First<Selectable>(control);
    }
}
