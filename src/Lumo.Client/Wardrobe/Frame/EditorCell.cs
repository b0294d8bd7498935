namespace Lumo.App.Panel;

/// <summary>A tile of an editor's menu: a picture above a name, as high as the two need.</summary>
public abstract class EditorCell : Component
{
    const float DisabledAlpha = 0.3f;

    public static readonly Color Ink = new(34 / 255f, 34 / 255f, 34 / 255f);
    public static readonly Color SelectedInk = new(1, 79 / 255f, 49 / 255f);

    public int LineHeight = -10, TopSpace = 9, BottomSpace = 30, FontSize = 30;

    protected abstract RectNode Picture { get; }

    protected abstract TextGraphic Caption { get; }

    /// <summary>Call it again when the name has changed.</summary>
    public void SelfAdaption() => PinchDataManager.SelfAdaption(
        Picture, Own<LayoutItem>(), Caption, TopSpace, FontSize, BottomSpace, LineHeight);

    protected override void OnStarted() => SelfAdaption();

    /// <summary>Otherwise it is dimmed and takes no taps.</summary>
    public void Allow(bool allowed)
    {
        var group = Own<UiGroup>();
        (group.Frozen, group.Alpha) = (!allowed, allowed ? 1 : DisabledAlpha);
    }

    T Own<T>() where T : Component => Get<T>().OrNull() ?? Add<T>();
}
