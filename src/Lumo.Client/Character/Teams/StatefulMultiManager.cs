using System.Diagnostics.CodeAnalysis;
using Com.Orvin.Protobuf.World.Action;

namespace Lumo.Character;

/// <summary>The lines of people who walk hand in hand.</summary>
public class StatefulMultiManager : Singleton<StatefulMultiManager>
{
    public void CreateWorldTeam(ulong teamId, ulong leaderId, ActionItemSimplePb actionItem)
    {
    }

    public void JoinWorldTeam(ulong teamId, ulong memberId)
    {
    }

    public void LeaveWorldTeam(ulong teamId, ulong memberId)
    {
    }

    public void DeleteWorldTeam(ulong teamId)
    {
    }

    public void ClearWorldTeams()
    {
    }

    /// <summary>The leader first.</summary>
    public List<ulong> GetTeamMembers(ulong teamId) => [];

    /// <summary>0 for a line that is not there.</summary>
    public ulong GetLastMember(ulong teamId) => 0;

    public WorldTeamInfo? GetTeam(ulong teamId) => null;

    public bool CheckInTeam(long userId, [NotNullWhen(true)] out WorldTeamInfo? team)
    {
        team = null;
        return false;
    }

    /// <summary>Hears of the lines on the map that is entered.</summary>
    public void RegisterObservers()
    {
    }

    public class WorldTeamInfo
    {
        public ulong teamID, leaderID;

        public List<ulong> Members => [];
    }
}
