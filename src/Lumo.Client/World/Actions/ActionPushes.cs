using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Com.Orvin.Protobuf.World.Action;
using Lumo.App.Net.TCP;

namespace Lumo.App;

/// <summary>A motion is prepared, offered, played or over. It is answered later, by stages.</summary>
[ReceiveNoti(LumoNotification.RECEIVE_ACTIONSTATUS_PUSH)]
[ProtoDeserialization(typeof(ActionStatusPushReq), LumoMsgType.None, LumoMsgType.ActionStatusPushReq)]
public class ActionStatusPushCommand : PushCommand<ActionStatusPushReq>
{
    protected override void OnPush(ActionStatusPushReq push, ulong seq) =>
        Proxy<ActionStatusPushProxy>().ParseData(push, seq);
}

/// <summary>Somebody has left a line of people, or another one leads it.</summary>
[ReceiveNoti(LumoNotification.RECEIVE_ACTIONMEMBERCHANGE_PUSH)]
[ProtoDeserialization(typeof(ActionMemberChangePushReq), LumoMsgType.None, LumoMsgType.ActionMemberChangePushReq)]
public class ActionMemberChangePushCommand : PushCommand<ActionMemberChangePushReq>
{
    protected override void OnPush(ActionMemberChangePushReq push, ulong seq)
    {
        DebugTool.D($"Team:{push.TeamId} > Reason:{push.Reason} > "
            + $"NewMemberList:{DebugTool.GetList(push.NewestMember)} > EID:{push.EventId}");
        SendNotification(LumoNotification.ACTIONMEMBERCHANGE, push);
        Acknowledge(seq);
    }
}

/// <summary>Where the people in a line are.</summary>
[ReceiveNoti(LumoNotification.RECEIVE_STATESYNCACTION_PUSH)]
[ProtoDeserialization(typeof(StateSyncActionPushReq), LumoMsgType.None, LumoMsgType.StateSyncActionPushReq)]
public class StateSyncActionPushCommand : PushCommand<StateSyncActionPushReq>
{
    protected override void OnPush(StateSyncActionPushReq push, ulong seq) =>
        SendNotification(LumoNotification.STATESYNCACTIONCHANGE, push);
}

/// <summary>Somebody repeats their motions, or no longer does.</summary>
[ReceiveNoti(LumoNotification.RECEIVE_UserConfig_PUSH)]
[ProtoDeserialization(typeof(UserConfigPushReq), LumoMsgType.None, LumoMsgType.UserConfigPushReq)]
public class UserConfigPushCommand : PushCommand<UserConfigPushReq>
{
    protected override void OnPush(UserConfigPushReq push, ulong seq)
    {
        SendNotification(
            LumoNotification.ACTIONISLOOP, new ResponseAck(seq, new BaseResp { Code = LumoNetCode.OK }, push));
        Acknowledge(seq);
    }
}
