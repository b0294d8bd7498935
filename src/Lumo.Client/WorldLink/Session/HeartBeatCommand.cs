using Com.Orvin.Protobuf.Common;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_HEARTBEAT)]
[ProtoDeserialization(typeof(HeartBeatResp), LumoMsgType.HeartBeatReq, LumoMsgType.HeartBeatResp)]
public class HeartBeatCommand() : RequestCommand<HeartBeatReq, HeartBeatResp>(LumoNotification.RECEIVE_HEARTBEAT)
{
    public override void Execute(Notification notification) => AddRequest(new HeartBeatReq
    {
        AppVersion = BuildInfo.GetIntVersionCode(),
        AppChannel = (int)BuildInfo.GetAppChannelCode(),
    });
}
