using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World.Action;
using Lumo.App.Produce;

namespace Lumo.Character;

/// <summary>People who walk hand in hand behind a leader: each holds the hand of the one before.</summary>
public class WorldTeamInfo(ulong id, ActionItemSimplePb action)
{
    readonly List<long> _members = [];

    public ulong teamID => id;

    /// <summary>The action that holds the hands.</summary>
    public ActionItemSimplePb actionItemSimplePb => action;

    /// <summary>Goes first, whenever it has joined.</summary>
    public long leaderID
    {
        get;
        internal set
        {
            field = value;
            if (_members.Remove(value)) _members.Insert(0, value);
        }
    }

    public int MemberCount => _members.Count;

    /// <summary>In the order in which they walk.</summary>
    public IReadOnlyList<long> Members => _members;

    public bool IsLedBy(long userId) => userId == leaderID;

    /// <summary>Whose hand the user holds; 0 for the leader and for strangers.</summary>
    public long GetParent(long userId) => Neighbour(userId, -1);

    /// <summary>Who holds the user's hand; 0 for the last one.</summary>
    public long GetChild(long userId) => Neighbour(userId, 1);

    /// <summary>The leader walks on, and everybody along.</summary>
    public void SetOff()
    {
        foreach (var member in Members) WorldManager.Instance.SetOff((ulong)member);
    }

    /// <summary>Tells the others where everybody in the line is. Only the leader's client does so.</summary>
    public void SendPlaces(MoveStatus status) => LumoNetworkManager.Instance.UpdateStateSyncAction(
        (long)id, leaderID, status, [.. Members.Select(PlaceOf).OfType<LocationInfo>()]);

    public override string ToString() => $"TeamID >> {id}\nMembers >> {DebugTool.GetList(Members)}\n";

    internal void JoinTeam(long userId)
    {
        if (!_members.Contains(userId)) _members.Add(userId);
    }

    internal void LeaveTeam(long userId) => _members.Remove(userId);

    static LocationInfo? PlaceOf(long userId)
    {
        if (CharacterManager.Instance.GetController(userId).OrNull() is not { PrepareFinish: true } avatar) return null;
        var (place, angles) = (avatar.Node.Position, avatar.Node.Angles);
        return new()
        {
            UserId = userId,
            Location = { place.X, place.Y, place.Z },
            Angle = { angles.X, angles.Y, angles.Z },
        };
    }

    long Neighbour(long userId, int step)
    {
        var place = _members.IndexOf(userId);
        var next = place + step;
        return place < 0 || next < 0 || next == _members.Count ? 0 : _members[next];
    }
}
