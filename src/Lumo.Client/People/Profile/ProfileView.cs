/*
 * Runs a person's page on top of the list that ScrollView holds. Init must come first, as it gives
 * the source its user id and wires the buttons; Refresh then shows the head and loads the posts.
 * Each frame binds the title to the current shared record and fades between the two headers by
 * scroll position. Blocking and unblocking go through Agreed, which refreshes the page once the
 * server has consented.
 */
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.App.User;
using Lumo.NativeServices;

namespace Lumo.App;

/// <summary>
/// The page of a person, as a panel and as the own tab: their posts under a head that gives way to a title bar.
/// </summary>
public class ProfileView : Component
{
    /// <summary>In characters. The own name stands there whole.</summary>
    const int LongestTitle = 8;

    const string MenuTexts = "UserCenterPanel/OnLoad/AddListener/ShowPopupActionSheet";

    public UserCenterScrollerController ScrollView;
    public RectNode Header;

    /// <summary>What lies on the cover picture, and the bar that takes its place.</summary>
    public UiGroup lightHeader, darkHeader;

    public RichLabel userTitleText;
    public Button settingButton, settingButtonBlack, editButton, titleOtherButton;

    UserDataSingleInstanced? _person;

    /// <summary>
    /// Looked up on first use and kept; looked up again if the kept one no longer exists.
    /// </summary>
    public UserPostSource Source => field ? field : field = ScrollView.Get<UserPostSource>()!;

    static UIPanelManager Panels => UIPanelManager.Instance;

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    bool IsOwn => Source.UserId == DataManager.Instance.userInfo?.id;

    UIScrollView List => ScrollView.Get<UIScrollView>()!;

    public void Init(long userId)
    {
        // Must be set before IsOwn is read below, because that compares this id with the signed-in
        // user.
        Source.UserId = userId;
        settingButton.Clicked.Add(OpenSettings);
        settingButtonBlack.Clicked.Add(OpenSettings);
        editButton.Clicked.Add(() => Panels.PushPanel(ScreenName.UserEditPanel, DataManager.Instance.userInfo));
        titleOtherButton.Clicked.Add(OfferMore);
        var hasSettings = IsOwn && !UserRoom.IsWorld;
        settingButton.Object.Active = settingButtonBlack.Object.Active = hasSettings;
        (editButton.Object.Active, titleOtherButton.Object.Active) = (IsOwn, !IsOwn);
        if (!IsOwn) return;
        LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.USER_PANEL_OPEN, "user_id", () => $"{userId}");
    }

    /// <summary>Brings profile and posts anew. What is known already shows at once.</summary>
    public void Refresh()
    {
        Source.ShowHeader();
        List.ReloadWhenFree();
    }

    protected override void OnFrame()
    {
        // The source may get its record only after loading, so it is checked every frame; Follow
        // returns at once when nothing changed.
        Follow(Source.UserInfoData);
        // The first row is the head of the page. Without it there is no height to fade over.
        if (List.dataList is not [{ cellSize: var height }, ..]) return;
        var head = height - Header.Area.Height;
        // With a head row of 900 and a bar of 100, the fade spans 800: at position 400 the share
        // is 0.5 and the light header still takes the taps, above that the dark one does.
        var share = Maths.Clamp01(List.scroller.Position / head);
        if (share == darkHeader.Alpha) return;
        (darkHeader.Alpha, lightHeader.Alpha) = (share, 1 - share);
        (darkHeader.BlocksPointers, lightHeader.BlocksPointers) = (share > 0.5f, share <= 0.5f);
    }

    /// <summary>
    /// Removes the subscription, as the shared record can outlive the page.
    /// </summary>
    protected override void OnDestroyed() => Follow(null);

    static void OpenSettings() => Panels.PushPanel(ScreenName.UserSettingPanel, new ProduceAssetPanelData());

    void Follow(UserDataSingleInstanced? person)
    {
        if (person == _person) return;
        _person?.UnsubscribeChangeEvent(OnUserChange);
        _person = person;
        if (person == null) return;
        person.SubscribeChangeEvent(OnUserChange);
        // The event tells only of later changes, so the present state is applied by hand.
        OnUserChange(person);
    }

    void OnUserChange(UserDataSingleInstanced person)
    {
        userTitleText.Text = IsOwn ? person.name ?? "" : (person.name ?? "").Shortened(LongestTitle, "...");

        // Whether there are posts is not told between people of whom one has blocked the other.
        if (person.userBlockStatus > 0 && List.dataList is [_, { data: PostEmptyData } none]) Source.RemovePost(none);
    }

    void OfferMore()
    {
        // Also true when both have blocked each other, since that value, 3, contains the flag
        // Blocked, 1. It is read once, so the action matches the label that was shown.
        var isBlocked = Source.BlockStatus.HasFlag(UserBlockStatus.Blocked);
        string[] actions =
            [Locale.GetText(MenuTexts), Locale.GetText($"{MenuTexts}{(isBlocked ? 1 : 2)}")];
        Dialogs.ShowPopupActionSheet(actions, [1, 1], chosen =>
        {
            // Any other index does nothing.
            if (chosen == 0) Report();
            else if (chosen == 1) (isBlocked ? Unblock() : Block()).Forget();
        });
    }

    void Report() => Panels.PushPanel(ScreenName.UserChooseReportPanel, new ReportData
    {
        type = ReportData.User,
        sourceId = Source.UserId,
        accusedId = Source.UserId,
        reporterId = DataManager.Instance.userInfo?.id ?? 0,
        lastPanel = ScreenName.UserCenterPanel
    });

    async Task Unblock()
    {
        if (!await Agreed(Blocks.Unblock(Source.UserId))) return;
        WorldManager.Instance.RemoveBlockUserMessage(Source.UserId);
        Dialogs.Toast(Locale.GetText($"{MenuTexts}/Toast"));
    }

    async Task Block()
    {
        const string Question = $"{MenuTexts}/ShowDialog2Buttons";
        // Without a yes to the question no request is sent, and without the server's consent the
        // world is not told.
        if (!await Dialogs.Ask(Question) || !await Agreed(Blocks.Block(Source.UserId))) return;
        WorldManager.Instance.RegisterBlockUserMessage(Source.UserId);
        Dialogs.Toast(Locale.GetText($"{Question}/Toast"));
    }

    /// <summary>
    /// True only when the request succeeded and its data is true. An answer of false counts as a
    /// refusal too, and its error is shown.
    /// </summary>
    async Task<bool> Agreed(Task<ResultWithCodeAndData<bool>> request)
    {
        var result = await Dialogs.WhileLoading(request);
        if (result is not { Ok: true, data: true })
        {
            Dialogs.Toast(result.error);
            return false;
        }

        // The page may have been closed while the request ran; the result is still returned, so
        // the caller finishes its work.
        if (this) Refresh();
        return true;
    }
}
