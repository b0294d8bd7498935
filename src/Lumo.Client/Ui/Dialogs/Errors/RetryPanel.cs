namespace Lumo.App.Panel;

/// <summary>
/// Stands in the place of content that is on its way or failed to load, until its owner hides it. After a retry it is
/// blank until its owner calls Wait or Init.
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

    /// <summary>Something turns: for a page that has nothing else to show yet.</summary>
    public void Wait()
    {
        Object.Active = true;
        ShowContents(false);
    }

    public void RetryLoadData()
    {
        ShowContents(false);
        if (retrySpinner) retrySpinner.Active = false;
        _retryAction?.Invoke();
    }

    protected override void OnStarted()
    {
        retryButton.Clicked.Clear();
        retryButton.Clicked.Add(RetryLoadData);
    }
}
