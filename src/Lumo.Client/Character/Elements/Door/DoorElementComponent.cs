using Com.Orvin.Protobuf.World;
using Lumo.Interaction;

namespace Lumo.World.Element;

public class DoorElementComponent : SeatElementComponent<InteractionDoorController>
{
    protected override string Notice => LumoNotification.DOORINFOCHANGE;

    protected override bool HasState(RoomElementInfo info) => info.RoomDoorInfo != null;

    protected override void AfterChanges(RoomElementInfo info)
    {
        foreach (var door in m_Seats.Values) door.OnObjectStatusChange(info.RoomDoorInfo);
    }
}
