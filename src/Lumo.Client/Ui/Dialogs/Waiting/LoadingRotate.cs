/// <summary>Spins an icon clockwise while it is shown.</summary>
public class LoadingRotate : Component
{
    const float StepSeconds = 0.1f;

    /// <summary>None: the object itself.</summary>
    public Image? loadingIcon;

    /// <summary>Degrees in a tenth of a second.</summary>
    public float rotate_Speed = 10;

    Tween? _tween;

    protected override void OnEnabled() =>
        _tween = (loadingIcon ? loadingIcon.Node : Node).TurnTo(new(0, 0, -rotate_Speed), StepSeconds)
            .Relative().With(Ease.Linear).Loops(-1, LoopMode.Add).RealTime();

    protected override void OnDisabled() => _tween?.Kill();
}
