using Com.Orvin.Protobuf.World;
using Lumo.Interaction;

namespace Lumo.World.Element;

public class CableElementComponent : SeatElementComponent<InteractionCableController>
{
    protected override string Notice => LumoNotification.CABLEINFOCHANGE;

    protected override bool HasState(RoomElementInfo info) => info.RoomCableInfo != null;

    // Where the car stands decides which seats the changes are about.
    protected override void BeforeChanges(RoomElementInfo info)
    {
        foreach (var car in m_Seats.Values) car.OnObjectStatusChange(info.RoomCableInfo);
    }
}
