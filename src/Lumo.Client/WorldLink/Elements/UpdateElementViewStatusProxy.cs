using Com.Orvin.Protobuf.Common;

namespace Lumo.App;

public class UpdateElementViewStatusProxy : BaseProxy
{
    public void ParseData(BaseResp reply, ulong ack) =>
        SendNotification(LumoNotification.RECEIVE_UPDATEELEMENTVIEWSTATUS_RESPONSE, new ResponseAck(ack, reply));
}
