using Com.Orvin.Protobuf.World;
using Lumo.Interaction;

namespace Lumo.World.Element;

/// <summary>Plants that give leaves.</summary>
public class CollectionElementComponent : SeatElementComponent<InteractionCloverController>
{
    protected override string Notice => LumoNotification.COLLECTIONINFOCHANGE;

    protected override bool HasState(RoomElementInfo info) => info.RoomCollectionInfo != null;

    protected override void AfterChanges(RoomElementInfo info)
    {
        foreach (var plant in m_Seats.Values) plant.OnObjectStatusChange(info.RoomCollectionInfo);
    }
}
