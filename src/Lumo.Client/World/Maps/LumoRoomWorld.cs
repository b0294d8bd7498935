using Com.Orvin.Protobuf.World;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo.App.Produce;

/// <summary>A visit to the shared world. Photos and films are made from it, and lead back to it.</summary>
public class LumoRoomWorld : LumoRoom
{
    /// <summary>Seconds of a film that is made without leaving the map's own screen.</summary>
    public const int produceDuration = 30;

    public const byte Capacity = 4;

    const string Map = ScreenName.WorldMainPanel, Invite = ScreenName.InviteFriendsPanel,
        Professional = ScreenName.WorldProfessionalPanel,
        Record = ScreenName.WorldProducingPanel, Publish = ScreenName.ProducePublishPanel,
        Release = "LumoRoomWorld/ReleaseRoomTo";
    const int FirstProduceSeconds = 60;
    const float LeaveSeconds = 0.3f;

    static readonly CollectRewards Rewards = new();

    /// <summary>Set right before the map's own screen moves on.</summary>
    public static UIPanelFlag NextPanelFlag { get; set; }

    public override RoomMode Mode => RoomMode.world;

    public override bool IsActive
    {
        get;
        set
        {
            field = value;
            Rewards.Show(value);
        }
    }

    static ProduceMode ProduceMode => ProduceStatusController.Instance.M_ProduceType.produceMode;

    /// <summary>The map's own screen shoots in this mode.</summary>
    public static void SetProduceMode(ProduceMode mode) =>
        ProduceStatusController.Instance.M_ProduceType = new(true, mode, produceDuration);

    /// <summary>Clears what a shoot has left on the stage.</summary>
    public static void Init()
    {
        (ProduceStatusController.Instance.UseFaceCatch, ProduceStatusController.Instance.UseMicrophone) = (false, false);
        CharacterAnimationController.Own.OrNull()?.EndChosenMotion();
        CameraDirector.Instance.CM_ShotCamHelper.OrNull()?.StopTimeline();
        if (LocalAssetManager.Instance.M_Camera.OrNull() is { } camera)
        {
            camera.ClearCameraActions();
            camera.ClearCameraFilter();
            camera.ClearEffectFilter();
            camera.ReturnCameraFOV();
        }

        LocalAssetManager.Instance.M_Particle.ClearEffect();
        ProduceAudioManager.Instance.Clean();
        StickersControl.Instance.ClearAll();
    }

    /// <summary>The home stage again, with the own avatar alone.</summary>
    public static async Task TidyStage()
    {
        CharacterManager.Instance.DestroyOther();
        await StageTidying.Tidy(StageParts.All);
        LocalActionData.FreeMotions();
        AudioMixerManager.Instance.ClearAllMusic();
        CameraDirector.Instance.SetCameraStatus(CameraDirector.CameraStatus.Main, 0);
        BackgroundChangeControl.Instance.ChangeDefaultLightMain();
    }

    /// <param name="prepareData">An invitation with its map; without one the server chooses the map.</param>
    public override async Task<bool> PrepareRoom(object? prepareData)
    {
        Assets.ReleaseUnused().Forget();
        var screen = UIPanelManager.Instance.PreparePanel(Map);
        var entered = prepareData is ValueTuple<GetMapInfoProxy.MapData?, AcceptInvitationReq> invitation
            ? await WorldManager.Instance.EnterWorldMap(invitation)
            : await WorldManager.Instance.LoadWorldMap(new() { SourceType = GetMapInfoSourceType.WorldEntrance });
        if (!entered) return false;
        ProduceStatusController.Instance.M_ProduceType = new(true, ProduceMode.photo, FirstProduceSeconds);
        await screen;
        LumoNetworkManager.Instance.SilentlyReconnect = false;
        GraphicSettingsManager.Instance.SetWorldShadowSetting();
        ClickGetPersonData.Instance.OrNull()?.isOn = true;
        return true;
    }

    /// <summary>The link is lost for good, the map is closed, or the place on it is gone.</summary>
    public override void QuitRoom(QuitReason reason)
    {
        if (reason is QuitReason.socketError or QuitReason.mapOffline or QuitReason.roomDisappear)
            RoomStepMachine?.QuitStateMachineToEntrance();
    }

    public override Task<bool> ReleaseRoomToEntrance() => Return("Entrance");

    public override Task<bool> ReleaseRoomToExit() => Return("Exit");

    public override async Task<bool> LeaveForAnotherRoom()
    {
        ShowWay("LumoRoomWorld/LeaveForAnotherRoom");
        await ResetAllAssets();
        UIDialogManager.Instance.CloseAssetLoadingDialog();
        return true;
    }

    public override string ToString() => "世界" + WorldManager.Instance.GetLog();

    protected override void InitStep(bool backToThis, bool exitToThis)
    {
        (maxPlayerLimit, isLoopRoom) = (Capacity, true);
        var steps = RoomStepMachine = new(new(backToThis, exitToThis), this);
        steps.RegisterState(new(Map), new DefaultStage());
        steps.RegisterState(new(Invite), new DefaultStage());
        steps.RegisterState(new(Professional), new DefaultStage());
        steps.RegisterState(new(Record), new ProduceStage());
        steps.RegisterState(new(Publish), new FinishStage());
        steps.BindStates(Map, Publish, Map, static () => NextPanelFlag == UIPanelFlag.ProducePublishPanel);
        steps.BindStates(Map, Invite, Map, static () => NextPanelFlag == UIPanelFlag.InviteFriendsPanel);
        steps.BindStates(Map, Professional, Map, static () => NextPanelFlag == UIPanelFlag.WorldProfessionalPanel);
        steps.BindStates(Professional, Record, Professional,
            static () => ProduceMode is ProduceMode.shortvideo or ProduceMode.advance);
        steps.BindStates(Professional, Publish, Professional, static () => ProduceMode == ProduceMode.photo);
        steps.BindStates(Record, Publish, Professional,
            static () => ProduceMode is ProduceMode.shortvideo or ProduceMode.advance);
    }

    /// <summary>Says on the overlay where the user goes.</summary>
    static void ShowWay(string text) => UIDialogManager.Instance.ShowMapLoadingDialog(new MapData
    {
        mapName = Locale.GetText($"{text}/mapData/mapName"),
        mapIntroduction = Locale.GetText($"{text}/mapData/mapIntroduction"),
    });

    static async Task<bool> Return(string place)
    {
        ShowWay(Release + place);
        await UIDialogManager.Instance.WhileLoading(ResetAllAssets());
        UIDialogManager.Instance.CloseAssetLoadingDialog();
        UIDialogManager.Instance.CloseMapLoadingDialog(true);
        return true;
    }

    static async Task ResetAllAssets()
    {
        await Wait.Seconds(LeaveSeconds);
        ClickGetPersonData.Instance.OrNull()?.isOn = false;
        await WorldManager.Instance.LeaveWorld();
        await TidyStage();
    }
}
