namespace Lumo.App.Panel;

/// <summary>Fades a sign of waiting in only once the wait is long enough to be felt; a short one would flash.</summary>
public class LateAppearance : Component
{
    const float DelaySeconds = 0.3f, FadeSeconds = 0.15f;

    public UiGroup group;

    double _since;

    public bool IsSeen => group.Alpha > 0;

    protected override void OnEnabled() => (_since, group.Alpha) = (Clock.Real, 0);

    protected override void OnFrame() =>
        group.Alpha = Maths.Clamp01((float)(Clock.Real - _since - DelaySeconds) / FadeSeconds);
}
