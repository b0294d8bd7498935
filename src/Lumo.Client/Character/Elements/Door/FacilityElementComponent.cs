using Com.Orvin.Protobuf.World;
using Lumo.Interaction;

namespace Lumo.World.Element;

/// <summary>Something that several people do together. It keeps its look.</summary>
public class FacilityElementComponent : SeatElementComponent<InteractionCloverController>
{
    protected override string Notice => LumoNotification.FACILITYINFOCHANGE;

    protected override bool HasState(RoomElementInfo info) => info.RoomFacilityInfo != null;

    protected override void AfterChanges(RoomElementInfo info)
    {
        var countdown = info.RoomFacilityInfo;
        foreach (var thing in m_Seats.Values)
            thing.OnCountdown(countdown.CountdownStartTimestamps, countdown.CountdownDuration);
    }
}
