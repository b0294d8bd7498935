using Com.Orvin.Protobuf.World.Action;
using Lumo.Server.Catalogue;

namespace Lumo.Server.World.Actions;

internal enum ActionStage { Paying, Preparing, Inviting, Playing }

/// <summary>One use of a motion, from the tap to its end.</summary>
/// <param name="target">Who is to join in; none for a motion for one.</param>
/// <param name="team">The line of people that plays it, or that the target is to join.</param>
internal sealed class ActionEvent(ulong id, Motion motion, Member sender, Member? target, ActionTeam? team)
{
    public ulong Id => id;
    public Motion Motion => motion;
    public Member Sender => sender;
    public Member? Target => target;
    public ActionTeam? Team => team;

    public ActionStage Stage { get; set; }
    public bool IsRepeated { get; set; }

    /// <summary>Who has reported the end of the stage.</summary>
    public HashSet<Member> Reported { get; } = [];

    /// <summary>What happens when nobody reports.</summary>
    public IDisposable? Limit { get; set; }

    public ActionTypeEnum Type => (ActionTypeEnum)motion.ActionType;

    /// <summary>What a client must be told that comes now; none while only the two know of it.</summary>
    public ActionStatus? Status => Stage switch
    {
        ActionStage.Inviting => ActionStatus.BeginWaitAccept,
        ActionStage.Playing => ActionStatus.BeginPlay,
        _ => null,
    };

    public bool IsBetweenTheTwo(Member member) => member == sender || member == target;

    /// <summary>A line plays what its leader does, but does not pay for it.</summary>
    public bool Involves(Member member) => IsBetweenTheTwo(member)
        || Type == ActionTypeEnum.Single && Stage == ActionStage.Playing && team?.Members.Contains(member) == true;
}
