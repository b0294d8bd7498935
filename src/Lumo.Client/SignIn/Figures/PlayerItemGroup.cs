namespace Lumo.App.Login;

/// <summary>Two figures of one age, the female one on the left. A tap chooses the figure that it hits.</summary>
public class PlayerItemGroup : Component, IPointerClick
{
    public const string Female = "female", Male = "male";

    const float DeafSeconds = 0.15f;

    public PreviewPlayerChange female, male;
    public UiGroup canvasGroup;

    PreviewPlayerChange? currentPreviewPlayer;
    ChooseRoleCallBack? callBack;
    bool isPlay;

    /// <param name="value"><see cref="Female"/>, <see cref="Male"/> or none.</param>
    public delegate void ChooseRoleCallBack(string? value);

    public void Init(ChooseRoleCallBack callBack) => this.callBack = callBack;

    public bool isPlaying() => isPlay;

    public string? GetAnimationStatus() =>
        currentPreviewPlayer == null ? null : currentPreviewPlayer == male ? Male : Female;

    public void OnPointerClick(PointerEvent e)
    {
        if (isPlay) return;
        DoBlockClick();
        var (tapped, other) = e.Position.X <= Screen.Width / 2 ? (female, male) : (male, female);
        currentPreviewPlayer = tapped;
        tapped.SetState(AnimationStatus.Selected);
        other.SetState(AnimationStatus.Blur);
        callBack?.Invoke(GetAnimationStatus());
        tapped.Node.MoveLast();
    }

    public void ResetStatus()
    {
        currentPreviewPlayer = null;
        female.SetState(AnimationStatus.Default);
        male.SetState(AnimationStatus.Default);
    }

    /// <summary>Ignores taps while the figures move.</summary>
    public void DoBlockClick()
    {
        isPlay = true;
        Tween.Call(DeafSeconds, () => isPlay = false);
    }
}
