using Com.Orvin.Protobuf.Common;

namespace Lumo.App;

public class LumoLoginProxy : BaseProxy
{
    public void ParseData(LoginResp reply, ulong ack) =>
        SendNotification(LumoNotification.RECEIVE_LOGIN_RESPONSE, new ResponseAck(ack, reply.Resp, reply));
}
