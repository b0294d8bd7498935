using System.Diagnostics.CodeAnalysis;
using Com.Orvin.Protobuf.World.Action;

namespace Lumo.Character;

/// <summary>The lines of people who walk hand in hand, as the server has told.</summary>
public class StatefulMultiManager : Singleton<StatefulMultiManager>
{
    /// <summary>At every map.</summary>
    public void RegisterObservers()
    {
    }

    public void CreateWorldTeam(ulong teamId, long leaderId, ActionItemSimplePb action)
    {
    }

    public void JoinWorldTeam(ulong teamId, long memberId)
    {
    }

    public void LeaveWorldTeam(ulong teamId, long memberId)
    {
    }

    /// <summary>When a map is left, or its state is told anew.</summary>
    public void ClearWorldTeams()
    {
    }

    public WorldTeamInfo? GetTeam(ulong teamId) => null;

    public List<long> GetTeamMembers(ulong teamId) => [];

    public long GetLastMember(ulong teamId) => 0;

    public bool CheckInTeam(long userId, [NotNullWhen(true)] out WorldTeamInfo? team)
    {
        team = null;
        return false;
    }
}
