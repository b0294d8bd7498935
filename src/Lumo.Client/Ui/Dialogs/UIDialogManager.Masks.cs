namespace Lumo.App.Panel;

// The surfaces of which there is one instance each.
public partial class UIDialogManager
{
    DialogLoading? _loadDialog;
    int _loadingDialogIndex;
    readonly List<Action> _dispensable = [];
    AssetLoadingDialog? _assetLoadingDialog;
    ReconnectMask? _reconnectMask;
    WindowMaskDialog? _windowMaskDialog;
    NetErrorRetryDialog? _netErrorRetryDialog;
    LumoUIAnimation? _photoMask;
    IPortalPopup? _portalPopup;
    IMapLoadingDialog? _mapLoading;
    bool _mapLoadingStatus;

    public bool IsPortalOpen => !EngineObject.IsNone(_portalPopup);

    /// <summary>A dialog, or the sheet of a portal, waits for the user.</summary>
    public bool IsAsking => _dialogPresent || IsPortalOpen;

    /// <summary>The user waits for something, seen or unseen.</summary>
    public bool IsLoading => _loadingDialogIndex != 0;

    /// <summary>Something is loading, but not yet for long enough to be shown.</summary>
    internal bool LoadsUnseen =>
        _loadingDialogIndex != 0 && !_dialogPresent && LoadingShown
        && _loadDialog!.InChildren<LateAppearance>().OrNull() is { IsSeen: false };

    RectNode? DialogLayer => ready ? _dialogRoot : null;

    /// <summary>
    /// Takes a hold on the loading dialog, which stays until every hold is closed. Only the first one's record counts.
    /// </summary>
    public void ShowLoadingDialog(LoadingDialogInfo? loadingInfo = null)
    {
        if (_loadingDialogIndex == 0)
        {
            if (ShowWaiting(ref _loadDialog).OrNull() is not { } dialog) return;
            dialog.Node.MoveLast();
            RaiseQuestions();
            dialog.SetLoadingInfo(loadingInfo);
        }

        _loadingDialogIndex++;
    }

    /// <summary>Harmless without a hold.</summary>
    public void CloseLoadingDialog()
    {
        if (--_loadingDialogIndex > 0) return;
        Screen.KeepAwake = false;
        if (_loadDialog) _loadDialog.Object.Active = false;
        if (!dialogPresent) HideBackground();
        _loadingDialogIndex = 0;
    }

    /// <summary>Holds the loading dialog until the work has ended, also by an exception.</summary>
    public async Task WhileLoading(Task work, LoadingDialogInfo? loadingInfo = null)
    {
        ShowLoadingDialog(loadingInfo);
        try
        {
            await work;
        }
        finally
        {
            CloseLoadingDialog();
        }
    }

    /// <inheritdoc cref="WhileLoading(Task, LoadingDialogInfo)"/>
    public async Task<T> WhileLoading<T>(Task<T> work, LoadingDialogInfo? loadingInfo = null)
    {
        await WhileLoading((Task)work, loadingInfo);
        return await work;
    }

    /// <summary>The same for what the user can do without: the back key closes the dialog at once.</summary>
    /// <param name="cancel">Tells the work that it is no longer wanted.</param>
    public async Task<T> WhileLoading<T>(Task<T> work, LoadingDialogInfo? loadingInfo, Action cancel)
    {
        var dropped = new TaskCompletionSource();
        var drop = cancel + dropped.SetResult;
        _dispensable.Add(drop);
        try
        {
            await WhileLoading(Task.WhenAny(work, dropped.Task), loadingInfo);
        }
        finally
        {
            _dispensable.Remove(drop);
        }

        return await work;
    }

    /// <summary>The back key, which ends what the user can do without.</summary>
    /// <returns>False when nothing covers the panels.</returns>
    internal bool TakesBackKey()
    {
        if (CancelLoading() || (_mapLoadingStatus && !EngineObject.IsNone(_mapLoading))) return true;
        if (Front.OrNull() is { } dialog) dialog.OnEscapeUsed();
        else if (_netErrorRetryDialog.OrNull() is { Object.Active: true } cover) cover.Leave();
        else return false;
        return true;
    }

    /// <returns>False when nothing is loading that the user can do without.</returns>
    bool CancelLoading()
    {
        if (_dialogPresent || _dispensable.Count == 0) return false;
        var newest = _dispensable[^1];
        _dispensable.Remove(newest);
        newest();
        return true;
    }

    public void ShowAssetLoadingDialog(LoadingDialogInfo? dialogInfo, string content) =>
        ShowWaiting(ref _assetLoadingDialog).OrNull()?.InitDialog(dialogInfo, "", content, []);

    public void CloseAssetLoadingDialog() => CloseWaiting(_assetLoadingDialog);

    public void ShowReconnectMask(string? content = null) =>
        ShowWaiting(ref _reconnectMask).OrNull()?.InitDialog(
            content ?? Locale.GetText(LocaleKey.UIDialogManager_ShowReconnectMask));

    public void HideReconnectMask() => CloseWaiting(_reconnectMask);

    /// <summary>The mask owns the texture from now on.</summary>
    public void ShowWindowMaskDialog(Texture? texture = null, Material? material = null)
    {
        if (Single(ref _windowMaskDialog).OrNull() is not { } mask) return;
        mask.SetTexture(texture);
        if (material) mask.SetMaterial(material);
        mask.Object.Active = true;
    }

    public void CloseWindowMaskDialog()
    {
        if (_windowMaskDialog && _windowMaskDialog.Object.Active)
        {
            _windowMaskDialog.DestoryTexture();
            _windowMaskDialog.Object.Active = false;
            if (curDialog == _windowMaskDialog) curDialog = null;
            if (!AnyOpen) _dialogPresent = false;
        }

        HideBackground();
    }

    /// <summary>One flash of a camera.</summary>
    public void PhotoMask()
    {
        if (Overlay(ref _photoMask, "UIItems/photoMask", DialogLayer).OrNull() is not { } flash) return;
        flash.destroyAfterFinish = true;
        flash.StartBlink();
    }

    public void ShowMapLoadingDialog(object? mapData = null, Action? callback = null)
    {
        if (Overlay(ref _mapLoading, "UIItems/mapLoadingPrefab", DialogLayer) is not { } overlay) return;
        RaiseQuestions();

        // Set first: the callback runs inside Init and may close the overlay.
        _mapLoadingStatus = true;
        overlay.Init(mapData, callback);
    }

    /// <summary>Waits until the map overlay hides the stage. False at once when there is none.</summary>
    public async Task<bool> MapLoadingCovers()
    {
        if (!_mapLoadingStatus || EngineObject.IsNone(_mapLoading)) return false;
        await _mapLoading!.Covers;
        return _mapLoadingStatus;
    }

    public void CloseMapLoadingDialog(bool success)
    {
        if (!_mapLoadingStatus || EngineObject.IsNone(_mapLoading)) return;
        _mapLoadingStatus = false;
        _mapLoading!.Close(success);
    }

    public void ShowPortalPopup((object MapInfo, ulong ElementId) info)
    {
        if (Overlay(ref _portalPopup, "UIItems/WorldElementPortalPopup", DialogLayer) is not { } popup) return;
        popup.InitDialog(info.MapInfo, info.ElementId);
        ((Component)popup).Object.Active = true;
    }

    public void ClosePortalPopup()
    {
        if (IsPortalOpen) _portalPopup!.Close();
    }

    /// <summary>Covers the screen until <paramref name="retryFunc"/> answers true or the user leaves.</summary>
    public void ShowNetErrorRetryDialog(
        Func<bool>? retryFunc, Action? onCancelCall = null, string? errorInfo = null, Sprite? errorSprite = null) =>
        ShowNetErrorRetryDialog_internal(null, retryFunc, onCancelCall, errorInfo, errorSprite);

    /// <inheritdoc cref="ShowNetErrorRetryDialog(Func{bool}, Action, string, Sprite)"/>
    public void ShowNetErrorRetryDialog(
        Func<Task<bool>>? retryFunc, Action? onCancelCall = null, string? errorInfo = null,
        Sprite? errorSprite = null) =>
        ShowNetErrorRetryDialog_internal(retryFunc, null, onCancelCall, errorInfo, errorSprite);

    public void HideNetErrorRetryDialog()
    {
        if (_netErrorRetryDialog) _netErrorRetryDialog.Object.Active = false;
    }

    void ShowNetErrorRetryDialog_internal(
        Func<Task<bool>>? retryAsyncFunc, Func<bool>? retryFunc, Action? onCancelCall, string? errorInfo,
        Sprite? errorSprite)
    {
        if (Overlay(ref _netErrorRetryDialog, "UIDialogs/NetErrorRetryDialog", DialogLayer).OrNull() is not { } dialog)
            return;
        dialog.Init(errorSprite, errorInfo, retryFunc, retryAsyncFunc, onCancelCall);
        dialog.Object.Active = true;
    }

    T? Single<T>(ref T? instance) where T : BaseDialog
    {
        if (instance) return instance;
        var made = CreateDialog(typeof(T).Name);
        if (made is not T) EngineObject.DestroyNow(made.OrNull()?.Object);
        return instance = made as T;
    }

    T? ShowWaiting<T>(ref T? instance) where T : BaseDialog
    {
        if (Single(ref instance).OrNull() is not { } dialog) return null;
        Screen.KeepAwake = true;
        if (!_dialogPresent) ShowBackground(0);
        dialog.Object.Active = true;
        RaiseQuestions();
        return dialog;
    }

    void CloseWaiting(WaitingMask? mask)
    {
        Screen.KeepAwake = false;
        if (mask) mask.PlayExitAnimation(Hide);
        else Hide();

        void Hide()
        {
            if (mask) mask.Object.Active = false;
            if (!dialogPresent) HideBackground();
        }
    }

    // The work behind a mask may wait for the answer to an open question, which must stay within reach.
    void RaiseQuestions()
    {
        var questions = _callbackDic.Keys.Where(dialog => dialog && dialog.IsAwaited);
        foreach (var question in questions.OrderBy(dialog => dialog.Node.SiblingIndex)) question.Node.MoveLast();
    }
}
