using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_GETWORLDINFO_REQUEST)]
[ProtoDeserialization(typeof(GetMapInfoResp), LumoMsgType.GetMapInfoReq, LumoMsgType.GetMapInfoResp)]
public class GetMapInfoCommand()
    : RequestCommand<GetMapInfoReq, GetMapInfoResp>(LumoNotification.RECEIVE_GETWORLDINFO_RESPONSE)
{
    protected override void Deliver(GetMapInfoResp reply, BaseResp result, ulong ack) =>
        Proxy<GetMapInfoProxy>().ParseData(reply, ack);
}
