using System.Globalization;
using Lumo.Protocol.Rooms;

namespace Lumo.App.Net.Multiplayer;

/// <summary>Somebody in a room of the room service.</summary>
public sealed class RoomMember
{
    readonly Dictionary<string, object> _properties = [];

    internal RoomMember(Member member)
    {
        (Number, Nick) = (member.Number, member.Nick);
        UserId = long.TryParse(member.User, NumberStyles.None, CultureInfo.InvariantCulture, out var id) ? id : 0;
        Merge(member.Properties);
    }

    /// <summary>Counts up in each room: who came first has the lowest.</summary>
    public int Number { get; }

    /// <summary>The service vouches for it. Everything else is what the member says of itself.</summary>
    public long UserId { get; }

    public string Nick { get; }

    public IReadOnlyDictionary<string, object> Properties => _properties;

    internal void Merge(IEnumerable<Entry> entries) => RoomValues.Merge(_properties, entries);
}
