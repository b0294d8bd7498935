/*
 * Turns a pushed action status into a change in WorldManager and then a notification. ParseData
 * asks NoticeOf which notification the status calls for; a cancelling one removes the action, any
 * other stores or updates it. The notification goes out last, so that its receivers find
 * WorldManager already changed.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World.Action;
using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.App;

public partial class ActionStatusPushProxy
{
    /// <summary>False for an action of a line of people that the client has not heard of.</summary>
    public static bool KnowsTeam(ActionStatusPushReq push) =>
        push.TeamId == 0 || StatefulMultiManager.Instance.GetTeam(push.TeamId) != null;

    public partial void ParseData(ActionStatusPushReq push, ulong seq)
    {
        DebugTool.D($"SENDER {push.SenderId}, DEST{push.DestId}, {push.Status}, {push.EventId}");
        // A status that NoticeOf does not list stops here, so an action already stored keeps its
        // earlier status.
        if (NoticeOf(push.Status) is not { } notice) return;
        if (notice == LumoNotification.ACTIONCANCELED) WorldManager.Instance.RemoveAction(push.EventId);
        else WorldManager.Instance.UpdateAction(push, seq);
        SendNotification(notice, new ResponseAck(seq, new BaseResp { Code = LumoNetCode.OK }, push));
    }

    /// <summary>None for what only the server needs to know.</summary>
    static string? NoticeOf(ActionStatus status) => status switch
    {
        ActionStatus.BeginWaitPay => LumoNotification.STARTPAYFORACTION,
        ActionStatus.BeginPrepare => LumoNotification.STARTPREPAREACTION,
        ActionStatus.BeginWaitAccept => LumoNotification.RECEIVEACTIONINVITE,
        ActionStatus.BeginPlay => LumoNotification.STARTPLAYACTION,
        ActionStatus.Fail or ActionStatus.RefuseAccept
            or (>= ActionStatus.SenderActivelyCancel and <= ActionStatus.SenderLeave)
            or (>= ActionStatus.DestActivelyCancel and <= ActionStatus.DestLeave) => LumoNotification.ACTIONCANCELED,
        _ => null
    };
}
