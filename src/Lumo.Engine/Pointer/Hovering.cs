namespace Lumo.Engine;

/// <summary>Knows what is under the mouse.</summary>
static class Hovering
{
    /// <summary>Under a resting mouse things move too, but it is enough to look now and then.</summary>
    const int RestingFrames = 6;

    const float ScreenShare = 0.7f;

    static Vector2? _lookedAt;

    static Hovering() => Loop.OnReset(() => (Mouse, _lookedAt, Over, Invites) = (null, null, null, false));

    /// <summary>None outside the window.</summary>
    public static Vector2? Mouse { get; set; }

    public static Selectable? Over { get; private set; }

    /// <summary>A click would do something, as far as the control is usable.</summary>
    public static bool Invites { get; private set; }

    public static void Update()
    {
        if (Input.TouchCount > 0 || (Mouse == _lookedAt && Clock.Frame % RestingFrames != 0)) return;
        _lookedAt = Mouse;
        var hit = Mouse is { } at ? HitTest.At(at, out _) : null;
        var control = Handlers.Nearest<Selectable>(hit);
        Over = control == null ? null : Handlers.First<Selectable>(control);
        Invites = Handlers.Nearest<IPointerClick>(hit) is var clickable && clickable != null && !FillsScreen(clickable)
            && Handlers.First<IPointerClick>(clickable)!.Invites(Mouse!.Value);
    }

    /// <summary>The shade behind a popup closes it, but is nothing to aim at.</summary>
    static bool FillsScreen(SceneObject o) =>
        o.Node is RectNode rect && HitTest.ScreenBox(rect) is var box
        && box.Width >= ScreenShare * Screen.Width && box.Height >= ScreenShare * Screen.Height;
}
