/*
 * Fills the head of a person's page and tells the list how tall it is. SetData keeps the list
 * entry and binds the row to the shared record, which runs OnPersonChanged at once and again on
 * every change. That redraws name, cover, counts and relation, and measures the height last. The
 * friend button acts on the same state that chose its label, and the outcome shows when the record
 * changes.
 */
using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>The head of a person's page, with the ways to get closer to them.</summary>
public class UserCenterTopCell : PersonRow
{
    /// <summary>Left and right of the introduction.</summary>
    const float Margins = 64;

    /// <summary>
    /// The widest a name may be before it is written smaller.
    /// </summary>
    const float NameRoom = 850;

    static readonly string[] FriendTexts =
    [
        LocaleKey.UserCenterTopCell_OnUserDataChange_addFriendText_text,
        LocaleKey.UserCenterTopCell_OnUserDataChange_addFriendText_text1,
        LocaleKey.UserCenterTopCell_OnUserDataChange_addFriendText_text2
    ];

    public RawImageControl background;
    public RichLabel userNickname;
    public TextInput introduce;
    public TextGraphic followingCountText, followerCountText, friendCountText;
    public TextGraphic followingDesText, followerDesText, friendDesText, addFriendText;
    public RectNode about, counts;
    public Button followingButton, followerButton, friendButton, draftButton, addFriendButton;
    public Button followButton, alreadyFollowButton, eachotherFollowButton;
    public ExchangeRateConvert rateConfig;

    /// <summary>Of the friend button: while it offers something to do, and when it only tells how things are.</summary>
    public Color _enabledColor, _disabledColor, enabledGround, disabledGround;

    WebTextureLoader _pictures;
    UIScrollView _list;
    UIScrollViewData _entry;
    float _nameSize;

    static UIPanelManager Panels => UIPanelManager.Instance;

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    protected override RichLabel NameLabel => userNickname;

    /// <summary>
    /// Made on first use and then kept for each later person.
    /// </summary>
    FollowButtons Relation => field ??= new(followButton, alreadyFollowButton, eachotherFollowButton, "profile",
        LocaleKey.UserCenterTopCell_ClickUnfollow_ShowDialog2Buttons);

    public void SetData(UIScrollViewData entry, WebTextureLoader textureLoader, UIScrollView list)
    {
        (_entry, _pictures, _list) = (entry, textureLoader, list);
        // The entry, loader and list must be stored before this, because Show calls
        // OnPersonChanged, which already uses them to load the cover and set the row's height.
        Show(((PostTopFeedData)entry.data!).userDataSingleInstanced, textureLoader);
        // The texts come in two versions: the plain key for the user's own page, the one ending in
        // 1 for others.
        var number = IsMe ? "" : "1";
        followingDesText.Text = Locale.GetText($"UserCenterTopCell/SetData/followingDesText/text{number}");
        followerDesText.Text = Locale.GetText($"UserCenterTopCell/SetData/followerDesText/text{number}");
        friendDesText.Text = Locale.GetText(LocaleKey.UserCenterTopCell_SetData_friendDesText_text);
    }

    /// <summary>Loads what pictures are missing.</summary>
    public override void RefreshCellView() => OnPersonChanged(Person!);

    protected override void OnCreated()
    {
        base.OnCreated();
        // Kept before any name is fitted, as FitName changes the size on the label itself.
        _nameSize = userNickname.Size;
        Opens(followingButton, ScreenName.FollowPanel);
        Opens(followerButton, ScreenName.FansPanel);
        Opens(friendButton, ScreenName.FriendPanel);
        draftButton.Clicked.Add(() => Panels.PushPanel(ScreenName.DraftPanel));
        addFriendButton.Clicked.Add(ClickAddFriend);

        // The person is read at the click, not when the button is wired, since nobody is shown yet
        // at creation.
        void Opens(Button button, string panel) => button.Clicked.Add(() => Panels.PushPanel(panel, Person!.id));
    }

    protected override void OnPersonChanged(UserDataSingleInstanced person)
    {
        base.OnPersonChanged(person);
        // Needs the name that the base call has just set.
        FitName();
        background.Load(_pictures, person.cover);
        followingCountText.Text = Short(person.followingCount);
        followerCountText.Text = Short(person.followerCount);
        friendCountText.Text = Short(person.friendsCount);
        // Must come before FitHeight, because it sets the introduction and shows or hides the
        // counts, and both bear on the height.
        ShowRelation(person);
        FitHeight();
    }

    /// <summary>Here the whole name can be read: a long one is written smaller.</summary>
    void FitName()
    {
        // Back to full size first, or a short name after a long one would stay small and repeated
        // calls would measure a shrunken text.
        userNickname.Size = _nameSize;
        // A name 1000 wide is scaled by 850 / 1000 = 0.85; one of 500 would give 1.7, which Min
        // holds at 1, so names never grow.
        userNickname.Size *= Math.Min(1, NameRoom / userNickname.PreferredWidth);
    }

    /// <summary>Takes the height that all its lines need. The cell itself may have no width yet.</summary>
    void FitHeight()
    {
        var needed = introduce.TextLabel.Measure(introduce.Text, _list.Rect.Area.Width - Margins).Y;
        // An empty introduction takes no room at all, whatever height the measuring gives.
        introduce.Get<LayoutItem>()!.Height = introduce.Text == "" ? 0 : MathF.Ceiling(needed);
        // The new heights reach the area only through a rebuild, so it must happen before the area
        // is read.
        Ui.Rebuild(about);
        // An offset below zero adds to the height: 500 with an offset of -200 makes 700.
        var height = about.Area.Height - about.OffsetMax.Y;
        _list.SetCellViewSize(_list.GetScrollViewDataIndex(_entry), MathF.Ceiling(height));
    }

    /// <summary>Between people of whom one has blocked the other there is nothing to do.</summary>
    void ShowRelation(UserDataSingleInstanced person)
    {
        // Any block, in either direction, closes the page: a fixed text replaces the introduction,
        // and counts, friend button and badge go.
        var (isOpen, inWorld) = (person.userBlockStatus == 0, UserRoom.IsWorld);
        introduce.Text = isOpen
            ? person.intro ?? ""
            : Locale.GetText(LocaleKey.UserCenterTopCell_OnUserDataChange_introduce_text);
        counts.Object.Active = isOpen;
        friendButton.Object.Active = IsMe;
        draftButton.Object.Active = IsMe && !inWorld;
        addFriendButton.Object.Active = !IsMe && isOpen && !inWorld;
        var friendState = FriendState(person);
        var isStranger = friendState == FriendApplyStatus.None;
        // The clamp keeps the index within the three texts: a state of -1 takes the first, one of
        // 3 the last.
        addFriendText.Text = Locale.GetText(FriendTexts[Math.Clamp(friendState, 0, 2)]);
        addFriendText.Color = isStranger ? _enabledColor : _disabledColor;
        addFriendButton.Target!.Color = isStranger ? enabledGround : disabledGround;
        Relation.Show(person);
        // Level 0 hides a badge left from an earlier state, and creates none.
        ShowBadge(isOpen ? person.friendshipLevel : 0, userNickname.Node.Parent!);
    }

    /// <summary>A level tells more surely than the state of a request.</summary>
    static int FriendState(UserDataSingleInstanced person) =>
        person.friendshipLevel > 0 ? FriendApplyStatus.Friends : person.friendApplyStatus;

    async Task ClickAddFriend()
    {
        // Held through the dialogs, so the answer applies to the person who was asked about even
        // if the row is bound to another meanwhile.
        var person = Person!;
        switch (FriendState(person))
        {
            case FriendApplyStatus.None:
                await Friendships.Ask(person.id);
                break;
            case FriendApplyStatus.Requested:
                if (await Dialogs.Ask(LocaleKey.UserCenterTopCell_CancelFriendRequest_ShowDialog2Buttons))
                    await Friendships.Withdraw(person.id);
                break;
            // Friends, and any state not named above.
            default:
                if (await Dialogs.Ask(LocaleKey.UserCenterTopCell_DeleteFriend_ShowDialog2Buttons))
                    await Friendships.End(person.id);
                break;
        }
    }

    string Short(int count) => rateConfig.GetConfig(ExchangeRateConvert.ConvertType.Default, count);
}
