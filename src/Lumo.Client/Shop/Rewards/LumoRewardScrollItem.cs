namespace Lumo.App.UI;

/// <summary>A line of the reward overlay: slides in, stays a while, collapses and removes itself.</summary>
public abstract class LumoRewardScrollItem(float height) : LumoScrollItem
{
    const float EnterSeconds = 0.5f, ExitSeconds = 0.2f, SlideDistance = 300;

    public RichLabel content;
    public UiGroup canvasGroup;
    public RectNode rectTransform, animationBox;
    public float _height = height, _enableTime = 7;

    LumoScrollItemDataBase? _data;
    Action<LumoScrollItem>? _onItemRemove;

    public override void SetData(
        LumoScrollItemDataBase data, WebTextureLoader textureLoader, Action<LumoScrollItem>? onItemRemove)
    {
        (_data, _onItemRemove, content.Text) = (data, onItemRemove, data.content);
        StartCountDown();
        PlayEnterAnimation();
    }

    /// <summary>Also ends its animations: an exit that ran on would remove the line's next entry.</summary>
    public override void Disable(bool immediate)
    {
        if (!immediate) return;
        Tween.KillAll(this);
        Tween.KillAll(canvasGroup);
        Tween.KillAll(animationBox);
        Tween.KillAll(rectTransform);
    }

    public override void Remove() => _onItemRemove?.Invoke(this);

    public override LumoScrollItemDataBase? GetData() => _data;

    public void StartCountDown() => Tween.To(() => 0f, _ => { }, 1f, _enableTime, this).OnDone(PlayExitAnimation);

    public void PlayEnterAnimation()
    {
        (canvasGroup.Alpha, animationBox.AnchoredPosition) = (0, new Vector2(SlideDistance, 0));
        rectTransform.SetSize(Axis.Vertical, _height);
        canvasGroup.FadeTo(1, EnterSeconds);
        animationBox.MoveTo(Vector2.Zero, EnterSeconds);
    }

    public void PlayExitAnimation()
    {
        canvasGroup.FadeTo(0, ExitSeconds);
        rectTransform.HeightTo(0, ExitSeconds).OnDone(Remove);
    }
}
