/*
 * Brings the world model in line with a change of who is in the room. Arrivals, departures, teams
 * and actions are worked through in that order; then the change is logged, the room id taken over
 * and the push acknowledged.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;
using Lumo.App.Produce;
using Lumo.Character;
using Lumo.NativeServices;

namespace Lumo.App;

/// <summary>
/// People have come to the map or have left it, with the lines that they walk in and the motions that they play.
/// </summary>
[ReceiveNoti(LumoNotification.RECEIVE_PLAYERLISTCHANGE_PUSH)]
[ProtoDeserialization(typeof(PlayerListChangePushReq), LumoMsgType.None, LumoMsgType.PlayerListChangePushReq)]
public class PlayerListChangePushCommand : PushCommand<PlayerListChangePushReq>
{
    protected override void OnPush(PlayerListChangePushReq push, ulong seq)
    {
        var world = WorldManager.Instance;
        foreach (var player in push.PlayerAdd) world.UpdatePlayer(player, PlayerUpdateType.add);
        // Departures come after arrivals, so for somebody in both lists the departure is handled
        // last.
        foreach (var userId in push.PlayerLeave) world.UpdatePlayer(userId, PlayerUpdateType.leave);
        // Teams are read before the actions, which are checked against the known teams below.
        foreach (var team in push.ActionTeam) ActionTeamInfoProxy.ParseData(team);
        foreach (var action in push.ActionEvent)
        {
            // An action whose team is not known ends the whole method: later actions, the log, the
            // new room id and the acknowledgement are all skipped.
            if (!ActionStatusPushProxy.KnowsTeam(action)) return;
            Proxy<ActionStatusPushProxy>().ParseData(action, seq);
        }

        // Must come before the id is overwritten below, or the two would always be equal.
        if (world.RoomId != push.RoomId)
            DebugTool.D($"房间合并 [{world.RoomId}->{push.RoomId}, {push.Reason}]", this);
        Report(push, world);
        world.RoomId = push.RoomId;
        Acknowledge(seq);
    }

    static void Report(PlayerListChangePushReq push, WorldManager world)
    {
        if (push.PlayerAdd.Count > 0)
        {
            LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.WORLD_ROOMPLAYER_ADD, "zone_member",
                () => $"{DebugTool.GetList(world.MatchAreas)}, {CharacterManager.Instance.GetControllers().Count}");
        }

        if (push.PlayerLeave.Count > 0)
        {
            // Logs where the own avatar stands, not those who left; the position stays blank when
            // there is no own avatar.
            LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.WORLD_ROOMPLAYER_REFUSE, "map_xy",
                () => $"{world.MapName}, {CharacterManager.Instance.GetController().OrNull()?.GetSimplePosition()}");
        }
    }
}
