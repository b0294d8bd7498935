using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Im;
using Lumo.App.Net.TCP;

namespace Lumo.App;

/// <summary>What people on the map say, and that they are about to. The bubbles over their heads observe both notices.</summary>
[RequireCommand(typeof(ImMsgInputStatusPushCommand))]
[RequireCommand(typeof(ImMsgPushCommand))]
public class WorldImModule : ControllerModule;

[ReceiveNoti(LumoNotification.RECEIVE_IMMESSAGE_PUSH)]
[ProtoDeserialization(typeof(ImMsgPushReq), LumoMsgType.None, LumoMsgType.ImMsgPushReq)]
public class ImMsgPushCommand : PushCommand<ImMsgPushReq>
{
    protected override void OnPush(ImMsgPushReq push, ulong seq)
    {
        SendNotification(LumoNotification.SPEAK, push);
        Acknowledge(seq);
    }
}

[ReceiveNoti(LumoNotification.RECEIVE_IMMESSAGESTATUS_PUSH)]
[ProtoDeserialization(typeof(ImMsgInputStatusPushReq), LumoMsgType.None, LumoMsgType.ImMsgInputStatusPushReq)]
public class ImMsgInputStatusPushCommand : PushCommand<ImMsgInputStatusPushReq>
{
    protected override void OnPush(ImMsgInputStatusPushReq push, ulong seq) =>
        SendNotification(LumoNotification.PREPARESPEAK, push);
}
