using Com.Orvin.Protobuf.World;
using Lumo.Interaction;

namespace Lumo.World.Element;

/// <summary>A place of a map that the world server knows by an id.</summary>
public class MapElementComponent : InteractionObjectController
{
    /// <summary>The own avatar begins or ends to use the element.</summary>
    public Action? OnInteractionBegin, OnInteractionEnd;

    /// <summary>The server's.</summary>
    public virtual ulong ElementId { get; set; }

    public virtual string DisplayName { get; set; } = "";

    public virtual MapElementType ElementType { get; set; }

    public virtual string Description { get; set; } = "";

    public virtual uint MinPlayer { get; set; }

    public virtual float Radius { get; set; }

    /// <summary>It takes part in the world.</summary>
    public virtual bool ElementActive { get; set; }

    /// <summary>Run once, when it gets them.</summary>
    public IReadOnlyList<MapElementCommand> Command { get; set; } = [];

    /// <summary>Hands over what only one kind of element has.</summary>
    public static void TrySetExtraData(MapElementComponent element, MapElement data)
    {
    }

    public virtual void OnUpdateElement(MapElement element)
    {
    }

    /// <summary>It leaves the world. May come twice.</summary>
    public virtual void OnDestoryElement()
    {
    }

    public virtual InteractionObjectController? GetSeat(uint seatId) => null;
}
