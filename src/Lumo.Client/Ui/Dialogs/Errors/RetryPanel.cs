namespace Lumo.App.Panel;

/// <summary>
/// Stands in the place of content that failed to load. After a retry it is blank until its owner hides it or calls
/// Init.
/// </summary>
public class RetryPanel : ErrorView
{
    Action? _retryAction;

    /// <summary>Whatever is not given stays as it was.</summary>
    public void Init(Sprite? sprite = null, string? errorInfo = null, Action? retry = null)
    {
        ShowContents(true);
        if (sprite) errorImage.Sprite = sprite;
        if (!string.IsNullOrEmpty(errorInfo)) errorInfoText.Text = errorInfo;
        _retryAction = retry ?? _retryAction;
    }

    public void RetryLoadData()
    {
        ShowContents(false);
        _retryAction?.Invoke();
    }

    protected override void OnStarted()
    {
        retryButton.Clicked.Clear();
        retryButton.Clicked.Add(RetryLoadData);
    }
}
