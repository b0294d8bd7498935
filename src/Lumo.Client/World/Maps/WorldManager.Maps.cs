using Com.Orvin.Protobuf.World;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo.App.Produce;

// Coming to a map, leaving the world, and taking up a place again after a lost link.
public partial class WorldManager
{
    const int Leave = 0, Return = 1;

    MapJourney? _journey;
    bool _reconnecting, _leftUnheard;

    /// <summary>A map is on its way.</summary>
    public bool isMapLoading => _journey != null;

    /// <summary>Leads the user to a map that the server names. False when it stays where it is.</summary>
    public Task<bool> LoadWorldMap(GetMapInfoReq requestMap) =>
        Travel(_reconnecting ? MapJourney.Back() : MapJourney.To(requestMap));

    /// <summary>Follows an invitation, which is accepted when the map is ready.</summary>
    public Task<bool> EnterWorldMap((GetMapInfoProxy.MapData? mapData, AcceptInvitationReq acceptance) invitation) =>
        Travel(MapJourney.Following(invitation.mapData, invitation.acceptance));

    /// <summary>Also stops a journey that is under way.</summary>
    public async Task<bool> LeaveWorld()
    {
        _journey?.Cancel();
        while (isMapLoading) await Wait.Frame();
        WorldListeners.Unload();
        StatefulMultiManager.Instance.ClearWorldTeams();
        var left = await Network.ExitWorld();
        _leftUnheard = !left;
        ForgetMap();
        await BackgroundChangeControl.Instance.CancelDownloadScene();
        return left;
    }

    /// <summary>At the sign-out.</summary>
    public void Clear()
    {
        _journey?.Cancel();
        (onLeafCountChange, onMapInfoChange, _leftUnheard) = (null, null, false);
        ForgetMap();
    }

    internal async Task LeaveAtSignOut()
    {
        _journey?.Cancel();
        if (MapId != 0) await LeaveWorld();
        else await BackgroundChangeControl.Instance.CancelDownloadScene();
        Clear();
    }

    public partial void Init()
    {
        Network.RemoveNoticeObserver(LumoNotification.LEAFCOUNTCHANGE, this);
        Network.RegisterNoticeObserver(
            LumoNotification.LEAFCOUNTCHANGE, nameof(OnLeafCountChange), this, typeof(LeafRewardChangeInfo));
    }

    public partial void AskReconnectWorld() => ComeBack().Forget();

    public void OnLeafCountChange(LeafRewardChangeInfo? info)
    {
        if (info == null) return;
        var gathered = 0;
        foreach (var reward in info.leafRewards ?? [])
        {
            var element = BackgroundChangeControl.Instance.FindMapElement(reward.ElementId);
            element.OrNull()?.GetLeafReward(reward);
            if (!element || (long)reward.SenderId == CharacterManager.OwnId) gathered = (int)reward.LeafIncrease;
        }

        var before = LeafCount;
        LeafCount = info.leafCurrent;
        onLeafCountChange?.Invoke(before, LeafCount, gathered);
    }

    public string GetLog()
    {
        var players = _curPlayers.Values.Select(player =>
            $"\n#{player.playerInfo.Id}：{DebugTool.GetList(player.participationActions)}"
            + (player.ElementAndSeat == null ? "" : $"; element:{DebugTool.GetList(player.ElementAndSeat)}"));
        return $"\n--------------Current World----------------\nRoomId: {RoomId}\n火花数量: {LeafCount}\n"
            + $"当前地图：{_curMapData?.ToString() ?? "NULL!"}\n"
            + (_journey?.Map is { } next ? $"正在加载地图：{next}\n" : "")
            + $"匹配区域：{DebugTool.GetList(_matchAreas)}\n玩家关联事件：{string.Concat(players)}\n";
    }

    async Task<bool> Travel(MapJourney journey)
    {
        if (isMapLoading) return false;
        (_journey, _leftUnheard) = (journey, false);
        try
        {
            return await UIDialogManager.Instance.WhileLoading(journey.Run(ArriveInSilence));
        }
        finally
        {
            _journey = null;
        }
    }

    /// <summary>The user is on no map, and what holds only there ends.</summary>
    internal void ForgetMap()
    {
        ArriveInSilence(null);
        (RoomId, LeafCount) = (0, 0);
        ForgetBlocks();
        ClearWolrdData();
        Network.SilentlyReconnect = true;
        LumoPhysics.Instance.UsePhysics = false;
        GraphicSettingsManager.Instance.RevertWorldShadowSetting();
        CameraDirector.Instance.OrNull()?.SetDefaultProduceCamera(CameraDirector.CameraStatus.Produce);
    }

    /// <summary>What was said before stays behind.</summary>
    void ArriveInSilence(MapData? map)
    {
        Arrive(map);
        CharacterBubbleManager.Instance.AllShutUp();
    }

    /// <summary>The link was lost, and is back, while the server holds a place for the user.</summary>
    async Task ComeBack()
    {
        if (_leftUnheard)
        {
            _leftUnheard = !await Network.ExitWorld();
            return;
        }

        if (isMapLoading || UserRoom.IsWorld) WorldListeners.Load();
        while (isMapLoading || !UserRoom.IsWorld && !IsHome())
        {
            if (DataManager.Instance.userInfo == null) return;
            await Wait.Frame();
        }

        if (!UserRoom.IsWorld) await AskWhetherToReturn();
        else if (await TakeUpAgain())
        {
            CharacterBubbleManager.Instance.AllStopTyping();
            JoyStick.RepeatPress();
        }
        else if (Network.isLogin && Network.IsSocketConnected && UserRoom.IsWorld)
            RoomManager.Instance.ActiveRoom!.QuitRoom(QuitReason.roomDisappear);
    }

    /// <summary>The home screen stands, with the own avatar.</summary>
    bool IsHome() => MapId == 0 && UIPanelManager.Instance is { PanelChanging: false } panels
        && panels.GetCurrentPanelName() == UIPanelManager.mainPanel
        && CharacterManager.Instance.GetController().OrNull() is { IsLoading: false };

    /// <summary>A journey may have reached the server, but not the user.</summary>
    async Task<bool> TakeUpAgain()
    {
        if ((await Network.GetReconnectData())?.mapInfo is not { } map) return false;
        return map.Id == MapId ? await Network.RebuildWorld() : await Travel(MapJourney.Back());
    }

    /// <summary>
    /// The program was ended on the map. Who is called elsewhere meanwhile gives the place up, and who comes nowhere is
    /// asked again.
    /// </summary>
    async Task AskWhetherToReturn()
    {
        if (RoomManager.Instance.InRoom || !Network.isLogin) return;
        var answer = new TaskCompletionSource<int>();
        var isShown = UIDialogManager.Instance.ShowDialog2Buttons(
            Locale.GetText(LocaleKey.WorldManager_AskReconnectWorld_ShowDialog2Buttons),
            Locale.GetText(LocaleKey.WorldManager_AskReconnectWorld_ShowDialog2Buttons1),
            Locale.GetText(LocaleKey.WorldManager_AskReconnectWorld_ShowDialog2Buttons2),
            Locale.GetText(LocaleKey.WorldManager_AskReconnectWorld_ShowDialog2Buttons3), answer.SetResult);
        if (!isShown) return;
        switch (await answer.Task)
        {
            case Leave:
                await LeaveWorld();
                break;
            case Return:
                await TryReconnectWorld();
                break;
            default:
                await Departure.Arrival();
                if (!RoomManager.Instance.InRoom) await AskWhetherToReturn();
                else if (!UserRoom.IsWorld && Network.isLogin) _leftUnheard = !await Network.ExitWorld();
                break;
        }
    }

    async Task TryReconnectWorld()
    {
        if (_reconnecting) return;
        _reconnecting = true;
        try
        {
            await RoomManager.Instance.CreateAndEnterRoom(
                RoomMode.world, new() { roomName = "test", maxPlayerLimit = LumoRoomWorld.Capacity });
        }
        finally
        {
            _reconnecting = false;
        }
    }
}
