using Com.Orvin.Protobuf.World;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.Character;
using Lumo.NativeServices;

namespace Lumo.App;

/// <summary>The user is in the shared world: it walks, speaks, plays motions, takes photos and films, and travels.</summary>
public class WorldMainPanel : BasePanel, IRoomStepCallback
{
    const float BlendSeconds = 0.3f, FadeSeconds = 0.3f;

    public RectNode functionsLeft, functionsRight, photoButtonGroup, hubSettingBg, moneyGroup;
    public Button settingButton, professionalButton, photoButton, videoButton, panelMask;
    public Button leaveWorldButton, leaveTeamButton, backToHubButton, inviteFriends;
    public ProduceFaceCatchButton faceCatchButton;
    public LeafCounter clovers;

    /// <summary>The whole screen, behind the controls.</summary>
    public LumoClickCollider2D lumoClickCollider;

    public JoyStick lumoJoyStick;
    public ProducePauseAndProgress pauseButtonSingle;
    public SceneObject loading;
    public WorldMotionPopPanel WorldMotionPopPanel;
    public WorldBottomInput Bottom;

    readonly SlidingPieces _pieces = new(), _settings = new();
    SettingGear _gear;
    LiveFilm? _film;
    bool _exit, _busy, _cleared;

    /// <summary>The user no longer wants to shoot with the friends of its team.</summary>
    public static event Action? LeavesTeam;

    static RoomManager Rooms => RoomManager.Instance;

    static WorldManager World => WorldManager.Instance;

    /// <summary>Meanwhile the stick rests, also for keys.</summary>
    bool SettingsOpen
    {
        get => !lumoJoyStick.Enabled;
        set => lumoJoyStick.Enabled = !value;
    }

    public override void OnLoad(object? data)
    {
        _pieces.Add(settingButton, UIObjectAnimationHelper.Left);
        _pieces.Add(functionsLeft.Get<LayoutGroup>()!, UIObjectAnimationHelper.Left);
        _pieces.Add(functionsRight.Get<LayoutGroup>()!, UIObjectAnimationHelper.Right);
        _settings.Add(hubSettingBg.Get<Selectable>()!, UIObjectAnimationHelper.Left);
        _settings.Add(moneyGroup.Object.InChildren<Component>(inactive: true)!, UIObjectAnimationHelper.Right);

        _gear = new(settingButton);
        settingButton.Clicked.Add(ShowSettingBG);
        panelMask.Clicked.Add(CloseSettingBG);
        leaveWorldButton.Clicked.Add(LeaveWorld);
        backToHubButton.Clicked.Add(BackToHub);
        leaveTeamButton.Clicked.Add(LeaveTeam);
        inviteFriends.Clicked.Add(() => Go(UIPanelFlag.InviteFriendsPanel));
        professionalButton.Clicked.Add(ShowProfessionalPanel);
        photoButton.Clicked.Add(ChangeToPhotoMode);
        videoButton.Clicked.Add(ChangeToVideoMode);
        lumoClickCollider.AddClickListener(ShowCommonUI);
        ClickGetPersonData.Instance.OrNull()?.SelectionChanged += MakeWayForPerson;
        Bottom.Init(WorldMotionPopPanel);
        Bottom.UseChanged += MakeWay;
        Rooms.ActiveRoom?.RoomStepMachine?.SetStateCallback(ScreenName.WorldMainPanel, this);
    }

    public override void OnBeforeEnter()
    {
        JoyStick.CurrentJoyStick = lumoJoyStick;
        panelMask.Object.Active = SettingsOpen = _cleared = clovers.Hidden = false;
        faceCatchButton.Init();
        MakeWayForPerson(false);
        RecordingSetup.Instance.EndRecording();
        NewWork.DropUnwanted();
    }

    public override void OnUnload() => ClickGetPersonData.Instance.OrNull()?.SelectionChanged -= MakeWayForPerson;

    public override void OnEnter()
    {
        ClickGetPersonData.Instance.OrNull()?.isOn = true;
        World.CheckBlockUserMessage();
    }

    public override void OnBeforeExit()
    {
        ClickGetPersonData.Instance.OrNull()?.isOn = false;
        lumoJoyStick.Stop();
        _film?.CutOff();
        Bottom.ForceDeselectInput();
    }

    /// <summary>The back key leads out of whatever is open, and opens the settings; it never leaves the world.</summary>
    public override bool CanPopPanel()
    {
        if (_exit) return true;
        if (_film != null) _film.CutOff();
        else if (Bottom.InUse) Bottom.ForceDeselectInput();
        else if (SettingsOpen) CloseSettingBG();
        else ShowSettingBG();
        return false;
    }

    /// <summary>Leaves the view to the world until the next tap.</summary>
    public void HideCommonUI()
    {
        if (_cleared) return;
        _cleared = clovers.Hidden = true;
        _pieces.Exit();
    }

    public void ShowCommonUI()
    {
        if (!_cleared) return;
        _cleared = clovers.Hidden = false;
        _pieces.Enter();
    }

    public Task PrepareExit()
    {
        _film?.CutOff();
        _exit = true;
        return Task.CompletedTask;
    }

    /// <summary>The visit goes on, on another map.</summary>
    public bool OnLoopRoom()
    {
        _exit = false;
        Bottom.ForceDeselectInput();
        CloseSettingBG();
        return true;
    }

    public override void StartEnterAnimation()
    {
        Node.LocalPosition = Vector3.Zero;
        _pieces.Enter(() => Panels.PanelFinishedAnimation(this));
        _gear.Close();
        FadeControls(1);
    }

    public override void StartExitAnimation()
    {
        _pieces.Exit(() => Panels.PanelFinishedAnimation(this));
        FadeControls(0);
    }

    static bool IsInTeam => LumoNetworkManager.Instance.teamMambers.Count > 0;

    static bool HoldsHands =>
        CharacterManager.OwnId is { } own && StatefulMultiManager.Instance.CheckInTeam(own, out _);

    static string Place() =>
        $"{World.MapName}, {CharacterManager.Instance.GetController().OrNull()?.GetSimplePosition()}";

    void MakeWay(bool inUse) => FadeControls(inUse ? 0 : 1);

    /// <summary>The card of the selected person would cover half of these.</summary>
    void MakeWayForPerson(bool selected)
    {
        var group = functionsRight.Get<UiGroup>()!;
        group.BlocksPointers = !selected;
        group.FadeTo(selected ? 0 : 1, FadeSeconds);
    }

    /// <summary>Stick and shutters, which share the foot of the screen with what is said.</summary>
    void FadeControls(float alpha)
    {
        foreach (var group in (UiGroup?[])[lumoJoyStick.Get<UiGroup>(), photoButtonGroup.Get<UiGroup>()])
        {
            group!.BlocksPointers = alpha > 0;
            group.FadeTo(alpha, FadeSeconds);
        }
    }

    void ShowSettingBG()
    {
        if (_busy || SettingsOpen) return;
        Bottom.ForceDeselectInput();
        backToHubButton.Object.Active = !World.IsHub;
        leaveTeamButton.Object.Active = HoldsHands || IsInTeam;
        panelMask.Object.Active = SettingsOpen = true;
        clovers.Hidden = true;
        _gear.Open();
        _settings.Enter();
    }

    void CloseSettingBG()
    {
        if (!SettingsOpen) return;
        SettingsOpen = false;
        clovers.Hidden = _cleared;
        _gear.Close();
        _settings.Exit(() => panelMask.Object.Active = SettingsOpen);
    }

    async Task LeaveWorld()
    {
        if (_busy) return;
        (_busy, _exit) = (true, true);
        LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.WORLD_QUITWORLD, "map_xy", Place);
        await RoomStep.Last(this);
    }

    /// <summary>The one to shoot with, and the line of people whose hands the own avatar holds.</summary>
    async Task LeaveTeam()
    {
        CloseSettingBG();
        if (IsInTeam) LeavesTeam?.Invoke();
        if (CharacterManager.OwnId is { } own && StatefulMultiManager.Instance.CheckInTeam(own, out var team))
            await LumoNetworkManager.Instance.CancelAction(0, team.teamID);
    }

    async Task BackToHub()
    {
        if (_busy || World.IsHub) return;
        _busy = true;
        try
        {
            LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.WORLD_BACKTOHUB, "map_xy", Place);
            await Dialogs.WhileLoading(World.LoadWorldMap(
                new() { MapId = World.MapId, SourceType = GetMapInfoSourceType.BackToHub }));
        }
        finally
        {
            _busy = false;
            if (this)
            {
                CloseSettingBG();
                MandatoryExit();
            }
        }
    }

    async Task Go(UIPanelFlag next)
    {
        if (_busy) return;
        _busy = true;
        try
        {
            MandatoryExit();
            LumoRoomWorld.NextPanelFlag = next;
            await RoomStep.Next(this);
        }
        finally
        {
            _busy = false;
        }
    }

    Task ShowProfessionalPanel()
    {
        if (_busy) return Task.CompletedTask;
        Rooms.ActiveRoom?.RoomStepMachine?.SetStateData(
            new WorldProfessionalPanel.WorldProfessionalData(Bottom.Line, line => Bottom.Line = line));
        CameraDirector.Instance.SetCameraStatus(CameraDirector.CameraStatus.WorldProduce, BlendSeconds);
        return Go(UIPanelFlag.WorldProfessionalPanel);
    }

    async Task ChangeToPhotoMode()
    {
        if (_busy) return;
        (_busy, Panels.InputEnabled) = (true, false);
        ProducePublishData? work = null;
        try
        {
            LumoRoomWorld.SetProduceMode(ProduceMode.photo);
            ProduceStatusController.Instance.ShootType = ShootType.WORLD_SHORTCUT_SHOOT_PHOTO;
            work = await WorldWorks.TakePhoto();
        }
        finally
        {
            (_busy, Panels.InputEnabled) = (false, true);
        }

        await Publish(work);
    }

    async Task ChangeToVideoMode()
    {
        if (_busy) return;
        LumoRoomWorld.SetProduceMode(ProduceMode.advance);
        ProduceStatusController.Instance.ShootType = ShootType.WORLD_SHORTCUT_SHOOT_VIDEO;
        var film = _film = new(pauseButtonSingle, LumoRoomWorld.produceDuration, taken: () => loading.Active = true);
        ShowFilming(true);
        var outcome = LiveFilm.Outcome.Failed;
        try
        {
            outcome = await film.Record();
        }
        finally
        {
            _film = null;
            if (this) ShowFilming(false);
        }

        if (!this) return;
        if (outcome == LiveFilm.Outcome.CutOff) Say("ProducingPanel/Template/interrupted");
        else await Publish(outcome == LiveFilm.Outcome.Finished ? film.Work : null);
    }

    void ShowFilming(bool filming)
    {
        _busy = filming;
        photoButtonGroup.Object.Active = !filming;
        loading.Active = false;
        settingButton.Interactable = professionalButton.Interactable = !filming;
    }

    Task Publish(ProducePublishData? work)
    {
        if (work == null)
        {
            Say("ProduceSinglePanel/Template/notSaved");
            return Task.CompletedTask;
        }

        Rooms.ActiveRoom?.RoomStepMachine?.SetStateData(work);
        return Go(UIPanelFlag.ProducePublishPanel);
    }
}
