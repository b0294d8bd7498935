using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_ELEMENTINTERACT_REQUEST)]
[ProtoDeserialization(typeof(BaseResp), LumoMsgType.ElementInteractReq, LumoMsgType.ElementInteractResp)]
public class ElementInteractCommand()
    : RequestCommand<ElementInteractReq, BaseResp>(LumoNotification.RECEIVE_ELEMENTINTERACT_RESPONSE)
{
    protected override void Deliver(BaseResp reply, BaseResp result, ulong ack) =>
        Proxy<ElementInteractProxy>().ParseData(reply, ack);
}
