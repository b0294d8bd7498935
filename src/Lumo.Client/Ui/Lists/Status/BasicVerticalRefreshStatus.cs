namespace Lumo;

/// <summary>The usual header of a list: a line of text and a spinner, both optional.</summary>
public class BasicVerticalRefreshStatus : UIScrollViewRefreshStatusUIBase
{
    public TextGraphic? statusText;
    public SceneObject? loadIcon;

    public override int GetSize() => (int)MathF.Ceiling(Rect.Area.Height);

    public override void OnStartDrag() =>
        Show(LocaleKey.BasicVerticalRefreshStatus_OnStartDrag_statusText_text, spinning: false);

    public override void OnShouldRelease() =>
        Show(LocaleKey.BasicVerticalRefreshStatus_OnShouldRelease_statusText_text, loadIcon && loadIcon.Active);

    public override void OnLoading() =>
        Show(LocaleKey.BasicVerticalRefreshStatus_OnLoading_statusText_text, spinning: true);

    public override void OnLoadFinished() =>
        Show(LocaleKey.BasicVerticalRefreshStatus_OnLoadFinished_statusText_text, spinning: false);

    public override void OnLoadError() =>
        Show(LocaleKey.BasicVerticalRefreshStatus_OnLoadError_statusText_text, spinning: false);

    void Show(string key, bool spinning)
    {
        if (statusText) statusText.Text = Locale.GetText(key);
        if (loadIcon) loadIcon.Active = spinning;
    }
}
