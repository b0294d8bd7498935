namespace Lumo;

/// <summary>The usual footer of a list: a line of text, a spinner and, after a failure, a way to try again.</summary>
public class BasicVerticalLoadMoreStatus : UIScrollViewLoadMoreStatusUIBase
{
    public TextGraphic statusText;
    public SceneObject loadingIcon;
    public Button? retryButton;

    protected UIScrollView? scrollView => InParents<UIScrollView>(inactive: true);

    protected ListScroller? listScroller => InParents<ListScroller>(inactive: true);

    public override int GetSize() => (int)MathF.Ceiling(Rect.Area.Height);

    public override void OnLoading() =>
        Show(LocaleKey.BasicVerticalLoadMoreStatus_OnLoading_statusText_text, spinning: true);

    public override void OnLoadError() =>
        Show(LocaleKey.BasicVerticalLoadMoreStatus_OnLoadError_statusText_text, retry: true);

    public override void OnReachedBottom() =>
        Show(LocaleKey.BasicVerticalLoadMoreStatus_OnReachedBottom_statusText_text);

    public void RetryOnClick() => scrollView.OrNull()?.LoadMoreData();

    protected override void OnCreated()
    {
        if (!retryButton) return;
        retryButton.Clicked.Clear();
        retryButton.Clicked.Add(RetryOnClick);
    }

    protected void Show(string key, bool spinning = false, bool retry = false)
    {
        statusText.Text = Locale.GetText(key);
        loadingIcon.Active = spinning;
        if (retryButton) retryButton.Object.Active = retry;
    }
}
