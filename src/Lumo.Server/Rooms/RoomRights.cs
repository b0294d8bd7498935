using Lumo.Protocol.Rooms;

namespace Lumo.Server.Rooms;

/// <summary>
/// Most of what a room holds are reports, which every member makes. What one chooses for all is the master's.
/// </summary>
internal static class RoomRights
{
    static readonly HashSet<string> Chosen =
        ["room_type", "match_version", "room_produceType", "room_background", "room_music", "room_music_state"];

    /// <summary>Refuses a change that is not this member's.</summary>
    public static void Require(Guest member, Change change)
    {
        RoomRefusal.Unless(member.Line == Line.Rooms, "a room for voices stays as it is");
        var isMaster = member.Room!.Master == member;
        RoomRefusal.Unless(isMaster || !change.Entries.Any(entry => Chosen.Contains(entry.Key)), "only the master chooses");
    }
}
