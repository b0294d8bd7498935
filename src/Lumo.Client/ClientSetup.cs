using Lumo.App;
using Lumo.App.Command;
using Lumo.App.Data;
using Lumo.App.Mission;
using Lumo.App.Notice;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.App.Team;
using Lumo.Character;
using Lumo.Interaction;
using Orvin.Framework.Localization.UI;

namespace Lumo;

/// <summary>
/// What every program that runs the client has to tell the engine: the desktop program, the tools and the tests.
/// </summary>
public static class ClientSetup
{
    /// <summary>
    /// What lies below a feature does not know it: here the features say, once in a process, what they want to hear of.
    /// </summary>
    static ClientSetup()
    {
        CommandManager.AddFeature(StageCommands.All);
        CommandManager.AddFeature(CharacterCommands.All);
        CommandManager.AddFeature(RoomCommands.All);
        CommandManager.AddFeature(WorldCommands.All);
        RoomManager.AddKind(RoomMode.world, static _ => new LumoRoomWorld());
        RoomManager.AddKind(RoomMode.multiple_match, LumoRoomMultipleMatching.Make);
        LumoNetworkManager.AddRoomType(MatchRoom, static () => RoomManager.Instance.RoomMatchController);
        LumoNetworkManager.AddRoomType(InviteRoom, static () => RoomManager.RoomFreedomShootInviteController);

        UserRoom.Ask = static () => RoomManager.Instance.OrNull()?.ActiveRoom?.Mode;
        UIPanelManager.StageCovered += StageView.Hide;
        UIPanelManager.StageUncovered += StageView.Show;
        InteractionSeatController.LookAtSeated =
            static (sits, bench) => CameraDirector.Instance.OrNull()?.CM_WorldCamHelper.OrNull()?.UseSeat(sits, bench);
        WorldMainPanel.LeavesTeam += static () => TeamManager.Instance.LeftTeam();
        CharacterBehaviorController.WorldCamera = static () => CameraDirector.Instance.OrNull()?.CM_WorldCamHelper;

        Account.OnEntering(() => MissionManager.Instance.GetMissionProgress(MissionTabType.mission_login));
        Account.OnEntered(() => ServerMetaData.GetExchangeRate(retry: false).Forget());
        Account.OnEntered(() => LumoNetworkManager.Instance.ConnectAndLogin());
        Account.OnEntered(() => CharacterManager.Instance.Init());

        // The last run may have ended during a shoot, and the user would seem busy.
        Account.OnEntered(() => new OnlineStatus().ReportOnlineStatus(OnlineStatus.Status.OnLine).Forget());
        Account.OnLeaving(() => WorldManager.Instance.LeaveAtSignOut());
        Account.OnDisconnecting(() => LumoNetworkManager.Instance.DisConnectedServer());
        Account.OnLeft(() => UINotificationManager.Instance.RemoveAllInvites());
        Account.OnLeft(() => MissionManager.Instance.ResetMissionData());
        Account.OnLeft(() => ShopDataManager.Instance.ForgetViewer());
        Account.OnLeft(() => CharacterManager.Instance.UnLoad());
        Account.OnLeft(() => NoticeManager.Instance.ClearCache());
        Account.OnLeft(() => TempDataManager.Instance.DeleteTempStreamIdList());
        Account.OnSignedOut(StageView.Reset);
        Account.OnLeft(() => TeamManager.Instance.Forget());
    }

    /// <summary>Adds the client's classes and, unless the options name other content, the built one.</summary>
    public static EngineOptions Apply(EngineOptions options)
    {
        options.Types = [.. options.Types.Union([typeof(ClientSetup).Assembly, typeof(UILocaleText).Assembly])];
        if (options.Content == "") options.Content = ContentFolders.Built;
        options.LinkSchemes = [.. options.LinkSchemes.Union(App.WebViewPanel.OutsideSchemes)];
        UILocaleText.RegisterShorthand();
        return options;
    }
}
