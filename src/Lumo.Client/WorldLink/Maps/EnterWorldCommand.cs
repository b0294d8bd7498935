using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_ENTERWORLD_REQUEST)]
[ProtoDeserialization(typeof(EnterMapResp), LumoMsgType.EnterMapReq, LumoMsgType.EnterMapResp)]
public class EnterWorldCommand()
    : RequestCommand<EnterMapReq, EnterMapResp>(LumoNotification.RECEIVE_ENTERWORLD_RESPONSE)
{
    protected override void Deliver(EnterMapResp reply, BaseResp result, ulong ack) =>
        Proxy<EnterWorldProxy>().ParseData(reply, ack);
}
