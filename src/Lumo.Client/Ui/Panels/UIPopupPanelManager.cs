using Lumo.App.Panel;
using Lumo.App.UI;

namespace Lumo.App;

/// <summary>
/// The popups above the current panel, one of each template in "UIPopupPanels". One enters at a time; any number may
/// leave.
/// </summary>
public class UIPopupPanelManager : Singleton<UIPopupPanelManager>
{
    public RectNode popupPanelRoot;

    /// <summary>
    /// The user puts motions together: a chooser of motions marks the name of the applied one, and reports it.
    /// </summary>
    public bool isActionCombine;

    internal readonly PanelTemplates<BasePopupPanel> panelLib =
        new("UIPopupPanels", template => template.InitializeComponent());

    readonly Dictionary<string, BasePopupPanel> _panelDic = [];
    PointerGate _popupPanelRaycaster;
    BasePopupPanel? _enterPanel;

    public UIPopupPanelManager() => FindRoot();

    /// <summary>False until the scene with "PopupPanelRoot" is there.</summary>
    public bool ready => popupPanelRoot != null || FindRoot();

    public bool EnterAnimationFinished { get; private set; } = true;

    /// <summary>The one in front of all others, which hears the back key.</summary>
    internal BasePopupPanel? Top => Open.LastOrDefault();

    /// <summary>From the back to the front.</summary>
    IEnumerable<BasePopupPanel> Open =>
        _panelDic.Values.Where(popup => popup != null).OrderBy(popup => popup.Node.SiblingIndex);

    /// <summary>None from the moment its pop starts.</summary>
    public BasePopupPanel? FindPanelWithPanelType(string? panelType) =>
        _panelDic.GetValueOrDefault(panelType ?? "").OrNull();

    /// <returns>False when it was refused, or when there is no such popup, which the user is told.</returns>
    public bool PushPanel(string panelType, object? data = null)
    {
        if (!MayPush(panelType)) return false;

        EnterAnimationFinished = false;
        var panel = panelLib.Create(panelType, popupPanelRoot);
        if (panel == null)
        {
            EnterAnimationFinished = true;

            // The opener has put its own controls away and waits for this to bring them back.
            if (data is ProduceAssetPanelData { onExit: { } onExit }) Loop.Post(onExit);
            return false;
        }

        (panel.panelType, panel.Below) = (panelType, UIPanelManager.Instance.currentPanel);
        _enterPanel = _panelDic[panelType] = panel;
        Loop.Guard(() =>
        {
            panel.OnLoad(data);
            MessageManager.Instance.BroadcastMessage(MessageManager.MSG_ON_POPPANEL_LOAD, this, panel);
        }, panel);
        if (!panel.isPopping) Enter(panel);
        return true;
    }

    public void PopPanel(string? panelType)
    {
        if (!ready || string.IsNullOrEmpty(panelType)) return;
        if (!_panelDic.Remove(panelType, out var panel) || panel == null)
        {
            EngineLog.Warn($"Can't PopPanel because {panelType} didn't exist");
            return;
        }

        BlockInput(panel, until: () => panel.Closed);
        panel.isPopping = true;
        var started = Loop.Guard(() =>
        {
            panel.OnBeforeExit();
            panel.StartExitAnimation();
        }, panel);
        if (!started) OnExitAnimationFinished(panel);
    }

    /// <summary>The panel leaves, and a popup without it would stand over another one.</summary>
    internal void CloseOver(BasePanel panel)
    {
        // A popup that closes takes along what it has opened itself.
        foreach (var popup in Open.Where(popup => popup.Below == panel).ToList())
        {
            if (!popup.isPopping) Loop.Guard(popup.MandatoryExit, popup);
        }
    }

    public void OnEnterAnimationFinished(BasePopupPanel panel)
    {
        if (panel == null || panel.Closed) return;
        EnterAnimationFinished = _popupPanelRaycaster.Enabled = true;
        Loop.Guard(panel.OnEnter, panel);
    }

    /// <summary>Unloads and destroys the popup. Parent and child may both report it; the first one counts.</summary>
    public void OnExitAnimationFinished(BasePopupPanel panel)
    {
        if (panel == null || panel.Closed) return;
        panel.Closed = true;
        if (FindPanelWithPanelType(panel.panelType) == panel) _panelDic.Remove(panel.panelType);
        Release(panel);
        Loop.Guard(() =>
        {
            panel.OnExit();
            panel.OnUnload();
            MessageManager.Instance.BroadcastMessage(MessageManager.MSG_ON_POPPANEL_UNLOAD, this, panel);
        }, panel);
        panel.Object.Active = false;
        EngineObject.Destroy(panel.Object);
    }

    bool FindRoot()
    {
        var root = SceneObject.Find("PopupPanelRoot");
        if (root == null) return false;
        (popupPanelRoot, _popupPanelRaycaster) = (root.Rect, root.Get<PointerGate>()!);
        return true;
    }

    bool MayPush(string panelType)
    {
        if (!ready) EngineLog.Info("Not ready");
        else if (!EnterAnimationFinished) EngineLog.Warn("Can't PushPanel because enterAnimationFinished is false");
        else if (FindPanelWithPanelType(panelType) != null)
            EngineLog.Warn($"Can't PushPanel because {panelType} is already pushed");
        else return true;
        return false;
    }

    void Enter(BasePopupPanel panel)
    {
        BlockInput(panel, until: () => !IsEntering(panel));
        var started = Loop.Guard(() =>
        {
            panel.OnBeforeEnter();
            panel.StartEnterAnimation();
        }, panel);
        if (started || !IsEntering(panel)) return;

        panel.Node.LocalPosition = Vector3.Zero;
        OnEnterAnimationFinished(panel);
    }

    bool IsEntering(BasePopupPanel panel) => !EnterAnimationFinished && ReferenceEquals(_enterPanel, panel);

    void BlockInput(BasePopupPanel panel, Func<bool> until)
    {
        _popupPanelRaycaster.Enabled = false;
        Ui.Select(null);
        Ui.DropClicks();
        ReleaseIfDestroyed(panel, until).Forget();
    }

    async Task ReleaseIfDestroyed(BasePopupPanel panel, Func<bool> reported)
    {
        await Wait.Until(() => panel == null || reported());
        if (!reported()) Release(panel);
    }

    /// <summary>A popup that is gone will not report its entrance any more.</summary>
    void Release(BasePopupPanel panel)
    {
        if (IsEntering(panel)) EnterAnimationFinished = true;
        _popupPanelRaycaster.Enabled = true;
    }
}
