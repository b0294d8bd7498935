using Lumo.Protocol.Rooms;

namespace Lumo.App.Net.Multiplayer;

/// <summary>The room of the room service that the user is in.</summary>
public sealed class RoomPlace
{
    readonly Dictionary<string, object> _properties = [];
    readonly List<RoomMember> _members;

    internal RoomPlace(Room room)
    {
        (Name, Limit, IsOpen, IsVisible, MasterNumber) = (room.Name, room.Limit, room.Open, room.Visible, room.Master);
        _members = [.. room.Members.Select(member => new RoomMember(member))];
        RoomValues.Merge(_properties, room.Properties);
        Own = _members.First(member => member.Number == room.Own);
    }

    public string Name { get; }

    public int Limit { get; }

    /// <summary>Others may still come.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>Strangers may find it.</summary>
    public bool IsVisible { get; private set; }

    public IReadOnlyDictionary<string, object> Properties => _properties;

    /// <summary>In the order in which they came.</summary>
    public IReadOnlyList<RoomMember> Members => _members;

    public RoomMember Own { get; }

    /// <summary>Who leads the room.</summary>
    public RoomMember? Master => Find(MasterNumber);

    internal int MasterNumber { get; set; }

    public RoomMember? Find(int number) => _members.Find(member => member.Number == number);

    internal void Add(RoomMember member) => _members.Add(member);

    internal void Remove(RoomMember member) => _members.Remove(member);

    internal void Merge(Change change)
    {
        RoomValues.Merge(_properties, change.Entries);
        if (change.SetOpen) IsOpen = change.Open;
        if (change.SetVisible) IsVisible = change.Visible;
    }
}
