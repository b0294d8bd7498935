using Com.Orvin.Protobuf.Common;

namespace Lumo.App;

public class ElementInteractProxy : BaseProxy
{
    public void ParseData(BaseResp reply, ulong ack) =>
        SendNotification(LumoNotification.RECEIVE_ELEMENTINTERACT_RESPONSE, new ResponseAck(ack, reply));
}
