namespace Lumo.App.Panel;

/// <summary>Covers the screen until a retry succeeds or the user leaves.</summary>
public class NetErrorRetryDialog : ErrorView
{
    public Button exitButton;

    Sprite? _defaultErrorSprite, _errorSprite;
    string? _errorInfo;
    Func<bool>? _retryCallBack;
    Func<Task<bool>>? _retryAsyncCallBack;
    Action? _onCancelCallBack;

    /// <summary>Tells a showing from the one that a retry or cancel action started meanwhile.</summary>
    int _showing;

    public void Init(
        Sprite? errorSprite, string? errorInfo, Func<bool>? retryFunc, Func<Task<bool>>? retryAsyncFunc,
        Action? onCancelCall)
    {
        Store(errorSprite, errorInfo, retryFunc, retryAsyncFunc, onCancelCall);
        InChildren<FrontLayout>()!.Apply();
        Show();
    }

    public void Show()
    {
        ShowContents(true);
        exitButton.Object.Active = true;
        errorImage.Sprite = _errorSprite.OrNull() ?? _defaultErrorSprite;
        errorInfoText.Text =
            string.IsNullOrEmpty(_errorInfo) ? Locale.GetText("NetErrorRetryDialog/Template/info") : _errorInfo;
    }

    /// <summary>A retry that throws has failed.</summary>
    public async Task OnRetry()
    {
        ShowContents(false);
        exitButton.Object.Active = false;
        var (showing, success) = (_showing, false);
        try
        {
            success = _retryAsyncCallBack != null ? await _retryAsyncCallBack() : _retryCallBack?.Invoke() == true;
        }
        catch (Exception e)
        {
            EngineLog.Exception(e, this);
        }

        if (!this || showing != _showing) return;
        if (success) UIDialogManager.Instance.HideNetErrorRetryDialog();
        else Show();
    }

    public void OnClickExit()
    {
        var showing = _showing;
        Loop.Guard(_onCancelCallBack, this);
        if (showing == _showing) UIDialogManager.Instance.HideNetErrorRetryDialog();
    }

    /// <summary>The back key, which has to wait for a retry as the buttons do.</summary>
    internal void Leave()
    {
        if (exitButton.Object.Active) OnClickExit();
    }

    protected override void OnCreated()
    {
        _defaultErrorSprite = errorImage.Sprite;
        retryButton.Clicked.Add(() => OnRetry().Forget());
        exitButton.Clicked.Add(OnClickExit);
    }

    protected override void OnDisabled() => Store(null, null, null, null, null);

    void Store(Sprite? sprite, string? info, Func<bool>? retry, Func<Task<bool>>? retryAsync, Action? cancel)
    {
        (_errorSprite, _errorInfo, _retryCallBack, _retryAsyncCallBack, _onCancelCallBack) =
            (sprite, info, retry, retryAsync, cancel);
        _showing++;
    }
}
