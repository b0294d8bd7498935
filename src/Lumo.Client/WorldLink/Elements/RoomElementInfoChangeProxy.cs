using Com.Orvin.Protobuf.World;

namespace Lumo.App;

/// <summary>Tells the elements of a map their live state, each kind under its own notice.</summary>
public class RoomElementInfoChangeProxy : BaseProxy
{
    public void ParseData(IEnumerable<RoomElementInfo> elements)
    {
        EngineLog.Info("座位变化");
        foreach (var element in elements)
        {
            if (NoticeOf(element.Type) is { } notice) SendNotification(notice, element);
        }
    }

    static string? NoticeOf(MapElementType type) => type switch
    {
        MapElementType.ChatArea => LumoNotification.CHATINFOCHANGE,
        MapElementType.CollectionArea => LumoNotification.COLLECTIONINFOCHANGE,
        MapElementType.FacilityArea => LumoNotification.FACILITYINFOCHANGE,
        MapElementType.DoorArea => LumoNotification.DOORINFOCHANGE,
        MapElementType.NormalArea => LumoNotification.NORMALINFOCHANGE,
        MapElementType.CableCar => LumoNotification.CABLEINFOCHANGE,
        _ => null,
    };
}
