using Lumo.App.Tool;

namespace Lumo.App.Panel;

/// <summary>
/// Owns the layers above the panels: dialogs, waiting masks, overlays and the toast. Main thread only.
/// </summary>
public partial class UIDialogManager : Singleton<UIDialogManager>
{
    const float FadeSeconds = 0.2f, DimAlpha = 0.3f;

    /// <summary>The dialog made last, until one is answered.</summary>
    public BaseDialog? curDialog;

    readonly Dictionary<string, BaseDialog> _dialogDic = [];
    readonly Dictionary<BaseDialog, DialogCallback?> _callbackDic = [];
    readonly Dictionary<BaseDialog, DialogCallback<int, string, bool>?> _callbackValueDic = [];
    readonly Dictionary<BaseDialog, AsyncDialogCallback<int, string, bool>?> _asyncCallbackValueDic = [];
    readonly HashSet<BaseDialog> _closing = [];

    bool _dialogPresent;
    RectNode? _dialogRoot, _toastRoot;
    Image? _dialogBG;
    Messagebox? _toast;

    /// <summary>No toast says this while a dialog tells the true reason.</summary>
    public string? Withheld { get; set; }

    /// <summary>True once the scene holds the layers.</summary>
    public bool ready => (_toastRoot && _dialogRoot) || InitDialogManager();

    /// <summary>While it is true the back key leaves the panels alone.</summary>
    public bool dialogPresent => _dialogPresent || _loadingDialogIndex != 0;

    /// <summary>The dialog or mask before all others. One that has been answered only fades.</summary>
    internal BaseDialog? Front
    {
        get
        {
            for (var i = _dialogRoot.OrNull()?.Count ?? 0; i-- > 0;)
            {
                var layer = _dialogRoot!.Child(i).Object;
                if (layer.Active && layer.Get<BaseDialog>().OrNull() is { } dialog && !_closing.Contains(dialog))
                    return dialog;
            }
            return null;
        }
    }

    bool AnyOpen => _callbackDic.Count + _callbackValueDic.Count + _asyncCallbackValueDic.Count > _closing.Count;

    bool LoadingShown => _loadDialog && _loadDialog.Object.Active;

    /// <summary>A dialog reports a button.</summary>
    public void DialogResult(BaseDialog dialog, int result)
    {
        curDialog = null;
        if (_callbackDic.TryGetValue(dialog, out var callback))
            CloseAnimation(dialog, () => callback?.Invoke(result));
        else CloseAnimation(dialog);
    }

    /// <summary>An input dialog reports a button with its text; the callback may keep it open.</summary>
    public void DialogResult(BaseDialog dialog, int result, string? value)
    {
        if (_asyncCallbackValueDic.TryGetValue(dialog, out var awaited))
        {
            AnswerAwaited(dialog, result, value, awaited).Forget();
            return;
        }

        var stays = false;
        if (value != null && _callbackValueDic.GetValueOrDefault(dialog) is { } callback)
            Loop.Guard(() => stays = callback(result, value));
        if (stays) dialog.OnStays();
        else CloseAnimation(dialog);
    }

    /// <summary>Answers <see cref="curDialog"/> with -1.</summary>
    public void CloseDialog()
    {
        if (curDialog) CloseDialogs([curDialog]);
    }

    /// <summary>The same for all that are open: whom they were meant for has left.</summary>
    public void CloseDialogs() => CloseDialogs(OpenDialogs());

    /// <summary>Hides all that are open until it is known whether the user leaves them behind.</summary>
    /// <returns>For <see cref="CloseDialogs(IEnumerable{BaseDialog})"/> or <see cref="BringBack"/>.</returns>
    public List<BaseDialog> SetAside()
    {
        var dialogs = OpenDialogs();
        foreach (var dialog in dialogs) dialog.Object.Active = false;
        return dialogs;
    }

    /// <summary>Those that were hidden, as the user has left them.</summary>
    public void BringBack(IEnumerable<BaseDialog> dialogs)
    {
        foreach (var dialog in dialogs.Where(dialog => dialog && !_closing.Contains(dialog)))
        {
            dialog.Object.Active = true;
            OpenAnimation(dialog);
        }
    }

    /// <summary>Answers these with -1. Hidden ones stay unseen.</summary>
    public void CloseDialogs(IEnumerable<BaseDialog> dialogs)
    {
        foreach (var dialog in dialogs.Where(dialog => dialog && !_closing.Contains(dialog)))
        {
            if (!dialog.Object.Active) dialog.Get<UiGroup>().OrNull()?.Alpha = 0;
            dialog.Object.Active = true;
            if (_callbackDic.ContainsKey(dialog)) DialogResult(dialog, -1);
            else DialogResult(dialog, -1, "");
        }
    }

    /// <summary>One short message; it replaces the one on screen and fades during its last second.</summary>
    public void Toast(string? message, float time = 3)
    {
        if (Withheld != null && message?.Contains(Withheld) == true) return;
        if (!_toastRoot) InitDialogManager();
        Overlay(ref _toast, "UIItems/toast", _toastRoot).OrNull()?.Setmessage(message, time);
    }

    /// <summary>For a press that leads nowhere.</summary>
    public void ToastNotAvailable() => Toast(Locale.GetText("Common/notAvailable"), time: 2);

    bool InitDialogManager()
    {
        _toastRoot = SceneObject.Find("ToastRoot").OrNull()?.Rect;
        _dialogRoot = SceneObject.Find("DialogRoot").OrNull()?.Rect;
        List<Image> images = [];
        _dialogRoot.OrNull()?.AllInChildren(images, inactive: true);
        _dialogBG = images.Find(image => image.Name == "DialogBG");
        return _toastRoot && _dialogRoot;
    }

    List<BaseDialog> OpenDialogs() =>
    [
        .. _callbackDic.Keys.Concat(_callbackValueDic.Keys).Concat(_asyncCallbackValueDic.Keys)
            .Except(_closing).Where(dialog => dialog)
    ];

    BaseDialog? LoadDialog(string dialog)
    {
        if (_dialogDic.GetValueOrDefault(dialog).OrNull() is { } known) return known;
        if (LoadTemplate<BaseDialog>("UIDialogs/" + dialog).OrNull() is not { } template)
        {
            EngineLog.Warn("Load dialog prefab failed: " + dialog);
            return null;
        }

        template.InitializeComponent();
        template.Object.Active = false;
        return _dialogDic[dialog] = template;
    }

    BaseDialog? CreateDialog(string dialogType)
    {
        if (!ready || LoadDialog(dialogType).OrNull() is not { } template)
        {
            EngineLog.Warn("Dialog not found: " + dialogType);
            return null;
        }

        var dialog = EngineObject.Copy(template, _dialogRoot);
        dialog.Rect.AnchoredPosition = Vector2.Zero;
        dialog.Object.Active = true;
        if (dialogType is not (nameof(DialogLoading) or nameof(AssetLoadingDialog) or nameof(ReconnectMask)))
            _dialogPresent = true;
        return curDialog = dialog;
    }

    /// <summary>
    /// A new dialog in front, set up. None when that failed: a dialog without working buttons could never be closed.
    /// </summary>
    BaseDialog? Open<T>(string template, Action<T> setUp, bool dim = true) where T : class
    {
        var (before, wasPresent) = (curDialog, _dialogPresent);
        if (CreateDialog(template).OrNull() is not { } dialog) return null;

        // Keys must not go on writing into a field behind it.
        Ui.Select(null);
        try
        {
            setUp((T)(object)dialog);
        }
        catch (Exception e)
        {
            EngineLog.Exception(e, dialog);
            EngineObject.DestroyNow(dialog.Object);
            (curDialog, _dialogPresent) = (before, wasPresent);
            return null;
        }

        if (dim) ShowBackground(DimAlpha);
        return dialog;
    }

    bool Show<T>(string template, DialogCallback? callback, Action<T> setUp, bool dim = true) where T : class =>
        FadeIn(Open(template, setUp, dim), _callbackDic, callback);

    static bool FadeIn<TCallback>(BaseDialog? dialog, Dictionary<BaseDialog, TCallback> callbacks, TCallback callback)
    {
        if (!dialog) return false;
        callbacks[dialog] = callback;
        OpenAnimation(dialog);
        return true;
    }

    // A fading dialog ignores touches but still catches them: the second half of a double click must not answer the one
    // behind.
    static void OpenAnimation(BaseDialog dialog)
    {
        if (dialog.Get<UiGroup>().OrNull() is not { } group) return;
        (group.Alpha, group.Frozen) = (0, true);
        group.FadeTo(1, FadeSeconds).RealTime().OnDone(() => group.Frozen = false);
    }

    async Task AnswerAwaited(
        BaseDialog dialog, int result, string? value, AsyncDialogCallback<int, string, bool>? callback)
    {
        try
        {
            if (value != null && callback != null && await callback(result, value))
            {
                dialog.OrNull()?.OnStays();
                return;
            }
        }
        catch (Exception e)
        {
            EngineLog.Exception(e);
        }

        CloseAnimation(dialog);
    }

    void CloseAnimation(BaseDialog dialog, Action? answer = null)
    {
        if (!dialog || !_closing.Add(dialog)) return;
        ForgetDestroyed();
        _dialogPresent = AnyOpen;
        if (dialog.Get<UiGroup>().OrNull() is not { } group)
        {
            Finish();
            return;
        }

        Tween.KillAll(group);
        group.Frozen = true;
        group.FadeTo(0, FadeSeconds).RealTime().OnDone(Finish);
        if (!dialogPresent) FadeBackground(0);

        void Finish()
        {
            EngineObject.DestroyNow(dialog.Object);
            ForgetDestroyed();
            Loop.Guard(answer);
            if (!AnyOpen && !LoadingShown) HideBackground();
        }
    }

    void ForgetDestroyed()
    {
        _closing.RemoveWhere(dialog => !dialog);
        Prune(_callbackDic);
        Prune(_callbackValueDic);
        Prune(_asyncCallbackValueDic);

        static void Prune<TCallback>(Dictionary<BaseDialog, TCallback> callbacks)
        {
            foreach (var dialog in callbacks.Keys.Where(dialog => !dialog)) callbacks.Remove(dialog);
        }
    }

    void ShowBackground(float alpha)
    {
        if (!_dialogBG) return;
        if (!_dialogBG.Object.Active) _dialogBG.Color = Color.Clear;
        _dialogBG.Object.Active = true;
        FadeBackground(alpha);
    }

    void FadeBackground(float alpha)
    {
        if (!_dialogBG) return;
        Tween.KillAll(_dialogBG);
        _dialogBG.FadeTo(alpha, FadeSeconds).RealTime();
    }

    void HideBackground()
    {
        if (_dialogBG) _dialogBG.Object.Active = false;
    }

    /// <summary>The one instance of a template, made when there is none, in front of its siblings.</summary>
    static T? Overlay<T>(ref T? instance, string path, RectNode? layer) where T : class
    {
        if (EngineObject.IsNone(instance))
            instance =
                layer && LoadTemplate<T>(path) is Component template ? EngineObject.Copy(template, layer) as T : null;

        if (instance is Component made) made.Node.MoveLast();
        else EngineLog.Warn("Dialog not found: " + path);
        return instance;
    }

    static T? LoadTemplate<T>(string path) where T : class => Assets.Load<SceneObject>(path).OrNull()?.Get<T>();
}
