namespace Lumo.Character;

/// <summary>People who walk hand in hand behind a leader.</summary>
public class WorldTeamInfo
{
    public ulong teamID => 0;

    public long leaderID => 0;

    public IReadOnlyList<long> Members => [];
}
