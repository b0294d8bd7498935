using Com.Orvin.Protobuf.World;
using Lumo.App.Command;

namespace Lumo.World.Element;

/// <summary>A place of a map that the server knows by its id: something to use, a portal, where people begin.</summary>
public abstract class MapElementComponent : Component
{
    IReadOnlyList<MapElementCommand> _command = [];

    public new ulong Id { get; set; }

    public string DisplayName { get; set; } = "";

    public MapElementType ElementType { get; set; }

    public string Description { get; set; } = "";

    /// <summary>How many people it takes to use it.</summary>
    public uint MinPlayer { get; set; }

    /// <summary>Of its area, in metres.</summary>
    public virtual float Radius { get; set; }

    /// <summary>The own user is in the map. What has happened before is caught up with then.</summary>
    public virtual bool ElementActive { get; set; }

    /// <summary>The own avatar begins or ends using it.</summary>
    public Action? OnInteractionBegin { get; set; }

    public Action? OnInteractionEnd { get; set; }

    /// <summary>Lines for the command bus, run once in its time in the world.</summary>
    public IReadOnlyList<MapElementCommand> Command
    {
        get => _command;
        set
        {
            if (_command.Count > 0) return;
            _command = value;
            foreach (var command in value)
            {
                string[] arguments =
                    [.. command.Params.Select(text => (text == "${elementId}" ? $"{Id}" : text).Replace(' ', '\t'))];
                CommandManager.Instance.CommandParser(command.Header, arguments).Forget();
            }
        }
    }

    /// <summary>The server has changed it.</summary>
    public virtual void OnUpdateElement(MapElement data) => Fill(data);

    /// <summary>Takes what the server says of it.</summary>
    public void Fill(MapElement data)
    {
        (Id, DisplayName, ElementType) = (data.Id, data.Name, data.Type);
        (Description, MinPlayer, Radius) = (data.Description, data.MinPlayer, data.Radius);
        TrySetExtraData(data);
    }

    /// <summary>It leaves the world. Called once more when its object is destroyed.</summary>
    public virtual void OnDestoryElement() => (OnInteractionBegin, OnInteractionEnd, _command) = (null, null, []);

    public virtual Interaction.InteractionObjectController? GetSeat(uint seatID) => null;

    /// <summary>How the user has come to the seat; none when it has none here.</summary>
    public virtual ElementSeatInfoChange? EntryOf(long userId) => null;

    /// <summary>Somebody has earned leaves here.</summary>
    public virtual void GetLeafReward(LeafReward reward)
    {
    }

    public override string ToString() => $"id: {Id}\nname: {DisplayName}\ntype: {ElementType}\n";

    /// <summary>What only its kind has.</summary>
    protected virtual void TrySetExtraData(MapElement data)
    {
    }

    /// <summary>Hears the notice until the element leaves the world. It has to begin anew when the element comes back.</summary>
    protected void Observe<T>(string notice, string handler)
    {
        var server = LumoNetworkManager.Instance;
        server.RemoveNoticeObserver(notice, this);
        server.RegisterNoticeObserver(notice, handler, this, typeof(T));
    }

    protected override void OnCreated() => MapElements.Add(this);

    protected override void OnDestroyed()
    {
        OnDestoryElement();
        MapElements.Remove(this);
    }
}
