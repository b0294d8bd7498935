using Com.Orvin.Protobuf.World;

namespace Lumo.World.Element;

/// <summary>A place of a map that the server knows by its id: something to use, a portal, where people begin.</summary>
public abstract class MapElementComponent : Component
{
    public new ulong Id { get; set; }

    /// <summary>The own user is in the map. What has happened before is caught up with then.</summary>
    public virtual bool ElementActive { get; set; }

    /// <summary>The own avatar begins or ends using it.</summary>
    public Action? OnInteractionBegin { get; set; }

    public Action? OnInteractionEnd { get; set; }

    public IReadOnlyList<MapElementCommand> Command { get; set; } = [];

    /// <summary>Takes what the server says of it.</summary>
    public void Fill(MapElement data) => Id = data.Id;

    /// <summary>The server has changed it.</summary>
    public virtual void OnUpdateElement(MapElement data) => Fill(data);

    public virtual void OnDestoryElement()
    {
    }

    public virtual Interaction.InteractionObjectController? GetSeat(uint seatID) => null;

    /// <summary>Somebody has earned leaves here.</summary>
    public virtual void GetLeafReward(LeafReward reward)
    {
    }
}
