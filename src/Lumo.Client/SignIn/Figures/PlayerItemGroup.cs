namespace Lumo.App.Login;

/// <summary>Two figures of one age, the female one on the left. A tap chooses the figure that it hits.</summary>
public class PlayerItemGroup : Component, IPointerClick
{
    public const string Female = "female", Male = "male";

    const float DeafSeconds = 0.15f;

    public PreviewPlayerChange female, male;
    public UiGroup canvasGroup;

    PreviewPlayerChange? _currentPreviewPlayer;
    ChooseRoleCallBack? _callBack;
    bool _isPlay;

    /// <param name="value"><see cref="Female"/>, <see cref="Male"/> or none.</param>
    public delegate void ChooseRoleCallBack(string? value);

    public void Init(ChooseRoleCallBack callBack) => _callBack = callBack;

    public bool isPlaying() => _isPlay;

    public string? GetAnimationStatus() =>
        _currentPreviewPlayer == null ? null : _currentPreviewPlayer == male ? Male : Female;

    public void OnPointerClick(PointerEvent e)
    {
        if (_isPlay) return;
        DoBlockClick();
        var (tapped, other) = e.Position.X <= Screen.Width / 2 ? (female, male) : (male, female);
        _currentPreviewPlayer = tapped;
        tapped.SetState(AnimationStatus.Selected);
        other.SetState(AnimationStatus.Blur);
        _callBack?.Invoke(GetAnimationStatus());
        tapped.Node.MoveLast();
    }

    public void ResetStatus()
    {
        _currentPreviewPlayer = null;
        female.SetState(AnimationStatus.Default);
        male.SetState(AnimationStatus.Default);
    }

    /// <summary>Ignores taps while the figures move.</summary>
    public void DoBlockClick()
    {
        _isPlay = true;
        Tween.Call(DeafSeconds, () => _isPlay = false);
    }
}
