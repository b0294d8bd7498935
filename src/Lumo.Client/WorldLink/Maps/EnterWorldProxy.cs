using Com.Orvin.Protobuf.World;

namespace Lumo.App;

public class EnterWorldProxy : BaseProxy
{
    /// <summary>The world is rebuilt first, so the caller finds it current when its wait ends.</summary>
    public void ParseData(EnterMapResp reply, ulong ack)
    {
        if (reply.Resp.Code == LumoNetCode.OK) App.RetrieveProxy<RebuildWorldProxy>()?.ParseData(reply.UserWorldInfo);
        SendNotification(LumoNotification.RECEIVE_ENTERWORLD_RESPONSE, new ResponseAck(ack, reply.Resp));
    }
}
