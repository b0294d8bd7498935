using Lumo.Server.Catalogue;

namespace Lumo.Server.World.Actions;

/// <summary>People who walk hand in hand.</summary>
/// <param name="motion">The one with which they took hands.</param>
internal sealed class ActionTeam(ulong id, Motion motion, Member leader)
{
    public const int MostMembers = 8;

    public ulong Id => id;

    public Motion Motion => motion;

    /// <summary>The leader first, then in the order in which they came.</summary>
    public List<Member> Members { get; } = [leader];

    public Member Leader => Members[0];

    /// <summary>One alone only waits for an answer.</summary>
    public bool IsWalking => Members.Count > 1;

    public bool Has(Member member) => IsWalking && Members.Contains(member);
}
