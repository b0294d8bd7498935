/*
 * Runs the home screen as a panel of the stack and hands much of its lifecycle on to the active
 * tab. OnLoad prepares the tabs, wires the toggles and shows the home tab; later entries show the
 * active tab again, and OnExit deactivates it. Toggle changes end in SetActiveSubPanel, the one
 * place that sets activeTab. The enter and exit animations slide the bar here, while the tab moves
 * its own parts. Orders and announcements are asked for on the first OnEnter, and OnFrame starts
 * BeginDay when the date has changed.
 */
using Lumo.App.Data;
using Lumo.App.IAP;
using Lumo.Character;
using Lumo.NativeServices;

namespace Lumo.App.Panel;

/// <summary>The home screen: four tabs behind one bar. The back key never closes it.</summary>
public class MainPanel : BasePanel
{
    const float SlideSeconds = 0.3f;

    public MainPanelBase selfPanel;
    public MainPanelFeedPanel feedPanel;
    public MainPanelMySelfPanel myCenterPanel;
    public MainPanelShopPanel shopPanel;
    public Toggle home, square, information, shop;
    public RectNode tabbedNavigator;
    public Button btn2Search;

    /// <summary>The template of the pop-up pager, until there is a pager.</summary>
    public MainPanelHomePagePopupPanel homePagePopupPanel;

    /// <summary>Lies under the bar on the home tab. Its height is the way that the bar slides.</summary>
    public SceneObject bottomBackground;

    readonly DayWatch _days = new();

    /// <summary>
    /// Where the bar rests, read in OnLoad before a slide has moved it. Both animations rely on it
    /// to bring the bar back.
    /// </summary>
    Vector2 _tabbedNavigatorPos;
    /// <summary>
    /// The first flag keeps OnBeforeEnter from activating the home tab a second time, the other
    /// limits the requests in OnEnter to the first entry.
    /// </summary>
    bool _firstTime = true, _isGetOrder;

    /// <summary>None before the load.</summary>
    public MainPanelBase? activeTab { get; private set; }

    public override void OnLoad(object? data)
    {
        _tabbedNavigatorPos = tabbedNavigator.AnchoredPosition;
        IAPManager.Instance.Init();
        // Must come before SetActiveSubPanel, because the home tab's activation uses the parent
        // that it stores in its own OnLoad.
        LoadTabs();
        BindTabBar();
        btn2Search.Clicked.Add(() => UIPanelManager.Instance.PushPanel(ScreenName.SearchPanel));
        SetActiveSubPanel(selfPanel);
        GetDeviceInfo();
    }

    public override void OnBeforeEnter()
    {
        CharacterManager.Instance.GetController().OrNull()?.OnlineStatus
            .ReportOnlineStatus(OnlineStatus.Status.OnLine).Forget();
        // OnLoad has already activated the home tab through SetActiveSubPanel, so the first entry
        // has nothing left to show.
        if (_firstTime)
        {
            _firstTime = false;
            return;
        }

        // Worked out before the flag is cleared. With resetHome set on the shop tab, turning the
        // home toggle on reaches SetActiveSubPanel through its Changed handler. On the home tab
        // that method would return at once, so the tab is activated directly instead.
        var switches = UIPanelManager.Instance.resetHome && activeTab != selfPanel;
        UIPanelManager.Instance.resetHome = false;
        if (switches) home.IsOn = true;
        else ShowActiveTab();
    }

    public override void OnEnter()
    {
        if (_isGetOrder) return;
        _isGetOrder = true;
        IAPManager.Instance.GetOrderUnread().Forget();
        CardPay.Tell().Forget();
        LoadHomePagePopupData().Forget();
    }

    public override void OnBeforeExit() => _firstTime = false;

    public override void OnExit() => activeTab.OrNull()?.OnPanelDeactivate();

    public override void OnUnload()
    {
    }

    public override void StartEnterAnimation()
    {
        Node.LocalPosition = Vector3.Zero;
        activeTab.OrNull()?.StartEnterAnimation();
        // An exit slide may still be running and would pull the bar the other way.
        Tween.KillAll(tabbedNavigator);
        tabbedNavigator.Object.Active = true;
        // With a background 120 high the bar starts at Y -120 and rises to its resting Y, whatever
        // place the last slide left it in.
        tabbedNavigator.AnchoredPosition = _tabbedNavigatorPos with { Y = -bottomBackground.Rect.Area.Height };
        tabbedNavigator.MoveYTo(_tabbedNavigatorPos.Y, SlideSeconds).With(Ease.OutCubic);
    }

    public override void StartExitAnimation()
    {
        activeTab.OrNull()?.StartExitAnimation();
        Tween.KillAll(tabbedNavigator);
        tabbedNavigator.MoveYTo(-bottomBackground.Rect.Area.Height, SlideSeconds).With(Ease.InCubic).OnDone(() =>
        {
            tabbedNavigator.Object.Active = false;
            tabbedNavigator.AnchoredPosition = _tabbedNavigatorPos;
        });
    }

    public override bool CanPopPanel() => false;

    /// <summary>The server's announcements lie over the tabs.</summary>
    public override bool CloseLayer()
    {
        if (homePagePopupPanel.OrNull() is not { Object.ActiveInScene: true } pager) return false;
        pager.GoOn();
        return true;
    }

    public override string GetPanelDisplayName() =>
        activeTab.OrNull()?.GetPanelDisplayName() ?? base.GetPanelDisplayName();

    public void SetActiveSubPanel(MainPanelBase? tab)
    {
        // The second test matters on a switch: the toggle that goes off also calls this, with its
        // own tab, which is still active then, and that call must do nothing.
        if (tab == null || tab == activeTab) return;
        if (activeTab != null)
        {
            // The old tab is put away first, so that what the new one sets up in its activation
            // has the last word.
            activeTab.OnPanelDeactivate();
            activeTab.Object.Active = false;
        }

        (activeTab, managedAnimation) = (tab, tab.managedAnimation);
        if (tab == feedPanel) LogPage(LumoAnalyticConsts.FEED_PANEL_OPEN);
        if (tab == shopPanel) LogPage(LumoAnalyticConsts.SHOP_PANEL_OPEN);
        // Comes last because the home tab sets managedAnimation on this panel as it is activated,
        // and the tab's own value taken over above would otherwise replace that.
        ShowActiveTab();
    }

    public void GetDeviceInfo() => DeviceReport.Send().Forget();

    /// <summary>Shows the pages that the server announces, if there are any.</summary>
    public async Task LoadHomePagePopupData()
    {
        var pages = await HomePagePopupData.Fetch();
        // The panel may have been destroyed while the answer was on its way. An empty list leaves
        // the template in its field.
        if (!this || pages.Count == 0) return;

        // From here on the field holds the live copy, which is what CloseLayer tests and pages on.
        homePagePopupPanel = Copy(homePagePopupPanel, Node);
        homePagePopupPanel.Object.Active = true;
        homePagePopupPanel.OnLoad(this);
        homePagePopupPanel.SetData(pages);
    }

    protected override void OnFrame()
    {
        CheckExitApp();
        if (_days.HasNewDay()) BeginDay().Forget();
    }

    /// <summary>The monthly card has paid, and new missions and presents wait.</summary>
    async Task BeginDay()
    {
        await CardPay.Tell();
        // The card is dealt with before balances and badges are fetched again, and the panel may
        // be gone by then.
        if (this && selfPanel is MainPanelSelfPanel home) await home.GetUpdateMessage();
    }

    static void LogPage(string page) =>
        LumoAnalyticService.Instance.LogEvent(page, "user_id", () => $"{DataManager.Instance.userInfo?.id}");

    void LoadTabs()
    {
        foreach (var tab in (MainPanelBase[])[selfPanel, feedPanel, shopPanel])
        {
            tab.InitializeComponent();
            tab.OnLoad(this);
        }

        myCenterPanel.OnLoad(this);
        // The home tab is left out, as OnLoad shows it a little later.
        myCenterPanel.Object.Active = feedPanel.Object.Active = shopPanel.Object.Active = false;
    }

    void BindTabBar()
    {
        home.Changed.Add(on => bottomBackground.Active = on);
        Bind(home, selfPanel);
        Bind(square, feedPanel);
        Bind(information, myCenterPanel);
        Bind(shop, shopPanel);
        square.PressedAgain.Add(feedPanel.Refresh);
        information.PressedAgain.Add(myCenterPanel.Refresh);
        shop.PressedAgain.Add(shopPanel.Refresh);

        // The old toggle reports first, while its tab is still the active one, so a switch ends on the new tab.
        void Bind(Toggle toggle, MainPanelBase tab) => toggle.Changed.Add(_ => SetActiveSubPanel(tab));
    }

    void ShowActiveTab()
    {
        activeTab!.Object.Active = true;
        activeTab.OnPanelActivate();
    }
}
