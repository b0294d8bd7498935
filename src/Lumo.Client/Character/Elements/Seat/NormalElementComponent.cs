using Lumo.Interaction;

namespace Lumo.World.Element;

/// <summary>Seats and machines.</summary>
public class NormalElementComponent : SeatElementComponent<InteractionObjectController>
{
    /// <summary>Its seats show the world through the eyes of who sits there, and say so.</summary>
    public bool firstPerson;

    protected override string Notice => LumoNotification.NORMALINFOCHANGE;
}
