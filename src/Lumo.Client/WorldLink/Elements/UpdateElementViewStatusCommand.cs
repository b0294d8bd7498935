using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_UPDATEELEMENTVIEWSTATUS_REQUEST)]
[ProtoDeserialization(typeof(BaseResp),
    LumoMsgType.UpdateElementViewStatusReq, LumoMsgType.UpdateElementViewStatusResp)]
public class UpdateElementViewStatusCommand()
    : RequestCommand<UpdateElementViewStatusReq, BaseResp>(LumoNotification.RECEIVE_UPDATEELEMENTVIEWSTATUS_RESPONSE)
{
    public override void Execute(Notification notification)
    {
        var request = notification.Body as UpdateElementViewStatusReq;
        if (request != null) EngineLog.Info($"UpdateElementViewStatusCommand: {request.ElementId}");
        AddRequest(request);
    }

    protected override void Deliver(BaseResp reply, BaseResp result, ulong ack) =>
        Proxy<UpdateElementViewStatusProxy>().ParseData(reply, ack);
}
