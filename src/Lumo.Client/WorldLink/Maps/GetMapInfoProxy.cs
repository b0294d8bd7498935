using Com.Orvin.Protobuf.World;

namespace Lumo.App;

public class GetMapInfoProxy : BaseProxy
{
    public void ParseData(GetMapInfoResp reply, ulong ack)
    {
        var map = reply.Resp.Code == LumoNetCode.OK ? new MapData(reply.MapInfo, [.. reply.MapElement]) : null;
        SendNotification(LumoNotification.RECEIVE_GETWORLDINFO_RESPONSE, new ResponseAck(ack, reply.Resp, map));
    }

    /// <summary>A map and its elements, in the server's order.</summary>
    public class MapData(MapInfo? mapInfo = null, List<MapElement>? elements = null)
    {
        public MapInfo? mapInfo = mapInfo;
        public List<MapElement> elements = elements ?? [];
    }
}
