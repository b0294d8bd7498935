/*
 * Shows the own avatar with badges, picture and entry buttons around it, inside the MainPanel that
 * OnLoad receives as parent. OnPanelActivate shows the stage and starts two tasks:
 * GetUpdateMessage fetches the server's figures, and PresentAvatar waits for a complete avatar and
 * then centres it. OnLate follows the avatar's load frame by frame and drives ring, retry button
 * and entry buttons through ShowProgress and EndProgress. The enter and exit animations report
 * their end to UIPanelManager in the name of the main panel. The user can leave during an await,
 * so the tasks check their ground again before they touch the screen.
 */
using Lumo.App.Data;
using Lumo.App.Mission;
using Lumo.App.Notice;
using Lumo.App.Produce;
using Lumo.App.UI;
using Lumo.Character;
using Lumo.NativeServices;
using static Lumo.Character.CharacterAssetController;

namespace Lumo.App.Panel;

/// <summary>The home tab: the own avatar on the stage, with the ways to everything else around it.</summary>
public class MainPanelSelfPanel : MainPanelBase
{
    const float SlideSeconds = 0.3f, TopGroupX = -40, DisplayIconX = 42, DisplayIconAwayX = -160;
    const int SettlingFrames = 4;
    const CameraDirector.CameraStatus HomeView = CameraDirector.CameraStatus.Main;

    public Button missionButton, noticeButton, searchAddFriendButton, inviteButton, bannerBtn;
    public Button worldButton, makePhotoButton, playerRoleButton, charLoadErrorRetryButton;
    public Image missionCountBG, noticeCountBG, charLoadProgress;
    public Label missionCount, noticeCount;
    public RawImageControl profilePicture;
    public HorizontalSpreadFold topGroup;
    public RectNode displayIcon;
    public SceneObject charLoadingIcon, bannerPanel;

    readonly WebTextureLoader _textureLoader = new(2);
    MainPanel _mainPanel;
    /// <summary>
    /// The first remembers that the program was paused while this tab was running, the second that
    /// a PresentAvatar is already waiting, the third that the greeting has been started.
    /// </summary>
    bool _parse, _awaitsAvatar, _hasGreeted;

    static LumoCharaCon? Avatar => CharacterManager.Instance.GetController();

    /// <summary>It has not been taken by a room, nor by a map that is on its way.</summary>
    static bool AvatarIsFree => RoomManager.Instance.ActiveRoom is null or { Mode: RoomMode.multiple_match }
        && WorldManager.Instance is { isMapLoading: false, MapId: 0 };

    /// <summary>It is this tab that the user sees.</summary>
    bool OwnsStage => this && Running && UIPanelManager.Instance.GetCurrentPanel() == _mainPanel
        && Avatar && AvatarIsFree;

    public override void OnLoad(object? parent)
    {
        _mainPanel = (MainPanel)parent!;
        // Starts out at the place from which the first enter animation slides it in.
        displayIcon.AnchoredPosition = displayIcon.AnchoredPosition with { X = DisplayIconAwayX };
        inviteButton.Object.Active = bannerBtn.Object.Active = false;
        displayIcon.Object.Active = profilePicture.Object.Active = false;
        Opens(missionButton, ScreenName.MissionMainPanel);
        Opens(noticeButton, ScreenName.NoticeMainPanel);
        Opens(searchAddFriendButton, ScreenName.AddFriendSearchPanel);
        playerRoleButton.Clicked.Add(() => PinchDataManager.Instance.isOpenNormalGenderToggle = false);
        Opens(playerRoleButton, ScreenName.PlayerRolePanel);
        worldButton.Clicked.Add(ToWorld);
        makePhotoButton.Clicked.Add(Shoot);
        charLoadErrorRetryButton.Clicked.Add(RetryLoadCharacter);
        bannerBtn.Clicked.Add(() => bannerPanel.Active = true);
    }

    public override void OnPanelActivate()
    {
        BackgroundChangeControl.Instance.ChangeDefaultLightMain();
        StageView.Show();
        // The counts known so far are shown at once; GetUpdateMessage replaces them when the
        // server has answered.
        CountBadge.Show(NoticeManager.Instance.GetSumCount(), noticeCount, noticeCountBG);
        CountBadge.Show(MissionManager.Instance.GetSumCount(), missionCount, missionCountBG);
        _mainPanel.managedAnimation = false;
        GetUpdateMessage().Forget();
        PresentAvatar().Forget();
    }

    public override void StartEnterAnimation()
    {
        // A slide the other way may still be under way, and its end would hide the entries that
        // are shown here.
        StopSliding();
        displayIcon.Object.Active = true;
        ShowEntries(true);
        topGroup.Rect.MoveXTo(TopGroupX, SlideSeconds);
        topGroup.Spread();
        displayIcon.MoveXTo(DisplayIconX, SlideSeconds).OnDone(() =>
        {
            UIPanelManager.Instance.PanelFinishedAnimation(_mainPanel);
            hasAlreadyLoadOver = true;
        });
    }

    public override void StartExitAnimation()
    {
        StopSliding();
        displayIcon.MoveXTo(DisplayIconAwayX, SlideSeconds);
        topGroup.Fold();
        // The target depends on where the group is now: 300 wide and resting at X -40, it goes to
        // 300 + 40 = 340.
        topGroup.Rect.MoveXTo(topGroup.Rect.Area.Width - topGroup.Rect.AnchoredPosition.X, SlideSeconds).OnDone(() =>
        {
            // Else they would stand there again while the screen above is still leaving.
            displayIcon.Object.Active = false;
            ShowEntries(false);
            UIPanelManager.Instance.PanelFinishedAnimation(_mainPanel);
        });
    }

    public override string GetPanelDisplayName() => Locale.GetText(LocaleKey.MainPanelSelfPanel_GetPanelDisplayName);

    /// <summary>Refreshes the balances, the profile picture, the badges and the opening times of matching.</summary>
    public async Task GetUpdateMessage()
    {
        DataManager.Instance.RefreshConsumablesCoinDiamond().Forget();
        ShowProfilePicture();
        var missions = await MissionManager.Instance.GetFinishTotalCount();
        await NoticeManager.Instance.RefreshNoticeCount();
        // The labels may have been destroyed during the two requests. The last request below needs
        // no such test, since its answer goes to MatchingHours and not to the screen.
        if (!this) return;

        // A negative total leaves the badge as it was, while zero is passed on like any other
        // count.
        if (missions >= 0) CountBadge.Show(missions, missionCount, missionCountBG);
        CountBadge.Show(NoticeManager.Instance.GetSumCount(), noticeCount, noticeCountBG);
        var times = await HttpManager.Instance.GetCanMatchTime();
        if (times.Ok) MatchingHours.Store(times.data ?? "");
    }

    public async Task ToWorld()
    {
        LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.WORLD_ENTER, "time_period", () => $"{DateTime.Now.Hour}");
        MessageManager.Instance.BroadcastMessage(MessageManager.MSG_REQUEST_FREE_MEMORY);
        await RoomManager.Instance.CreateAndEnterRoom(RoomMode.world, new()
        {
            roomName = "EnterWorld",
            maxPlayerLimit = LumoRoomWorld.Capacity,
            backToThis = true,
        });
    }

    public void RetryLoadCharacter()
    {
        // Without user info there is nobody to create, and the press does nothing. Otherwise
        // OnLate notices the new load and swaps the retry button for the ring.
        var data = DataManager.Instance;
        if (data.userInfo is { } user)
            CharacterManager.Instance.CreatePlayer(user.id, Vector3.Zero, data.GetCurrentCharacterConfig()).Forget();
    }

    // Late, so that the ring is gone in the frame in which the avatar shows itself.
    protected override void OnLate()
    {
        var avatar = CharacterManager.Instance.SelfAssetController;
        // No avatar counts as failed. That alone shows nothing, as EndProgress runs only while the
        // ring is there; if the avatar vanishes in mid-load, the ring gives way to the retry
        // button.
        var status = avatar.OrNull()?.loadStatus ?? CharacterLoadStatus.Failed;

        // A load that fails at once must be seen too, so an avatar counts as loading from its first frame on.
        var begun = avatar && Avatar!.IsLoading && status != CharacterLoadStatus.Success;
        // Loaded but not yet visible: the ring stays until the avatar can be seen. It has to be
        // there already, so a finished avatar that is merely hidden does not bring it back.
        // Success also implies that there is an avatar, which makes the access to its progress
        // valid.
        var comes = charLoadingIcon.Active && status == CharacterLoadStatus.Success && !Avatar!.IsShown;
        if (status == CharacterLoadStatus.Loading || begun || comes) ShowProgress(avatar!.loadProgress);
        else if (charLoadingIcon.Active) EndProgress(failed: status == CharacterLoadStatus.Failed);
    }

    protected override void OnPaused(bool paused)
    {
        // Tested before the next line overwrites it, so a return refreshes only if the tab was
        // running when the pause began.
        if (!paused && _parse) GetUpdateMessage().Forget();
        _parse = paused && Running;
    }

    protected override void OnDestroyed() => _textureLoader.CleanCache();

    /// <summary>
    /// An avatar without an asset controller passes the second test, because a missing value is not
    /// true; only a controller that is still undoing holds it back.
    /// </summary>
    static bool IsComplete() =>
        Avatar.OrNull() is { IsLoading: false } avatar && avatar.assetController.OrNull()?.undoing != true;

    void StopSliding()
    {
        Tween.KillAll(displayIcon);
        Tween.KillAll(topGroup.Rect);
    }

    /// <summary>Once it is complete, brings the avatar back to the middle and turns it to the user.</summary>
    async Task PresentAvatar()
    {
        // A run that is already waiting will finish the job, so activations in the meantime add no
        // second one.
        if (_awaitsAvatar) return;
        if (!IsComplete())
        {
            // Before the first avatar the request waits, and is then a cut: it appears in its place and size.
            var director = CameraDirector.Instance;
            if (!director.GetCineCamera(HomeView)) director.SetCameraStatus(HomeView, 0);

            _awaitsAvatar = true;
            while (this && !IsComplete()) await Wait.FrameEnd();
            // Four more frames pass after completion, and the wait below adds a fifth.
            for (var i = 0; i < SettlingFrames; i++) await Wait.FrameEnd();
            _awaitsAvatar = false;
        }

        await Wait.FrameEnd();
        // During the waits the user may have opened another screen, or a room or map may have
        // taken the avatar; then it must not be moved. This also ends the run if the tab was
        // destroyed.
        if (!OwnsStage) return;

        var avatar = Avatar!;
        LumoPhysics.Instance.UsePhysics = false;
        avatar.movementController!.SetPosition(Vector3.Zero, true);
        var from = avatar.Node.Rotation;
        // Runs the share from 0 to 1 in 0.3 seconds; at 0.5 the avatar has turned half of the way
        // to the front. One that faces the front already needs no turn.
        if (from != Quaternion.Identity) Tween.To(() => 0f, TurnBack, 1, SlideSeconds, avatar);
        CameraDirector.Instance.SetCameraStatus(HomeView, SlideSeconds);
        if (!_hasGreeted) Greeting.Wave(avatar).Forget();
        // Set without waiting for the wave, so coming back to the tab does not start another, even
        // if the first was not played.
        _hasGreeted = true;

        void TurnBack(float share)
        {
            // Asked at each step, since a room or map can take the avatar while it is still
            // turning.
            if (AvatarIsFree)
                avatar.movementController!.SetRotation(Quaternion.Slerp(from, Quaternion.Identity, share), true);
        }
    }

    void ShowProfilePicture()
    {
        profilePicture.Load(_textureLoader, DataManager.Instance.userInfo?.avatar);
        profilePicture.Object.Active = true;
    }

    static async Task Shoot()
    {
        MessageManager.Instance.BroadcastMessage(MessageManager.MSG_REQUEST_FREE_MEMORY);
        await RoomManager.Instance.EnterToShoot();
    }

    void ShowProgress(float progress)
    {
        // Only a ring that was off starts from zero, so this must run before the next line turns
        // it on.
        if (!charLoadingIcon.Active) charLoadProgress.FillAmount = 0;
        (charLoadingIcon.Active, charLoadErrorRetryButton.Object.Active) = (true, false);
        // Closes half of the gap per frame, which smooths jumps: from 0 towards 0.8 it shows 0.4,
        // 0.6, then 0.7.
        charLoadProgress.FillAmount = Maths.Lerp(charLoadProgress.FillAmount, progress, 0.5f);
        AllowEntries(false);

        // Each part takes some frames, and an empty stage costs next to nothing to draw.
        Clock.TargetFps = GraphicSettingsManager.Instance.maxFramerate;
    }

    void EndProgress(bool failed)
    {
        (charLoadingIcon.Active, charLoadErrorRetryButton.Object.Active) = (false, failed);
        // After a failure the entries stay locked, until a later load has ended well.
        AllowEntries(!failed);
        if (Camera.Main) Clock.TargetFps = GraphicSettingsManager.Instance.renderingFrameRate;
    }

    /// <summary>
    /// Sets whether the buttons are there at all, for the animations. Whether they can be pressed
    /// is left to AllowEntries, so sliding and loading do not undo each other's state.
    /// </summary>
    void ShowEntries(bool shown) => makePhotoButton.Object.Active =
        playerRoleButton.Object.Active = worldButton.Object.Active = shown;

    void AllowEntries(bool allowed) =>
        worldButton.Interactable = makePhotoButton.Interactable = playerRoleButton.Interactable = allowed;
}
