using Com.Orvin.Protobuf.Common;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.Interaction;

/// <summary>
/// Walks an avatar to somebody or something, and turns it there. It also turns in its place to somebody.
/// </summary>
sealed class TargetWalk(InteractionPlayerController avatar)
{
    const float TurnSeconds = 1, Faces = 1;

    /// <summary>Metres from an offered hand at which one can take it, and nearer than which nobody goes.</summary>
    const float HandReach = 0.8f, HandDistance = 0.6f;

    /// <summary>Metres from its goal beyond which a way has ended somewhere else, as below a terrace.</summary>
    const float Astray = 3;

    /// <summary>Who has stood still for so long without arriving cannot get there.</summary>
    const float Patience = 1;

    Phase _phase;
    Action? _arrived;
    Vector3 _facing;
    float _turned, _stood;

    enum Phase { None, Walks, TurnsThere, Turns }

    NavAgent Agent => field = field.OrNull() ?? avatar.Get<NavAgent>()!;

    public void Begin(InteractionBaseController? target, Action? arrived)
    {
        Stop();
        (avatar.receiverController, _arrived) = (target, arrived);
        if (!target) return;

        // The area that an earlier walk has led to says nothing about this one.
        avatar.isTriggerReceiver = false;
        avatar.animationStepType = AnimationStepType.PATHFIND;
        avatar.playerInteractionRoleType = PlayerInteractionRoleType.receiver;
        if (target is InteractionPlayerController) target.OpenWayPoint(false, false);
        if (!target.GetTargetPosition(avatar))
        {
            GiveUp();
            return;
        }

        avatar.Movement.IsPathfind = true;
        (Agent.Enabled, Agent.Stopped, Agent.Speed) = (true, false, avatar.navSpeed);
        Agent.StoppingDistance = OffersHand(target) ? HandDistance : 0;
        Agent.Destination = target.TargetPosition();
        (_phase, _stood) = (Phase.Walks, 0);
    }

    public void TurnTo(Vector3 place) => Turn(Phase.Turns, place);

    /// <summary>In every frame.</summary>
    public void Step()
    {
        if (_phase == Phase.Walks) Walk();
        else if (_phase != Phase.None && Turned()) EndTurn();
    }

    /// <summary>Lets the avatar go; for whoever it walked to the walk is over.</summary>
    public void End()
    {
        if (avatar.receiverController is InteractionPlayerController other) other.UpdateSelfInteraction();
        avatar.receiverController = null;
        avatar.SetTransformInfo();
        avatar.Movement.IsPathfind = false;
        Stop();
        avatar.animationStepType = AnimationStepType.NONE;
    }

    /// <summary>Stays where it is.</summary>
    public void Stop()
    {
        if (_phase == Phase.Walks) avatar.Movement.UpdateAnimatorVelocity(0);
        if (Agent.Enabled) Agent.ResetPath();
        (Agent.Enabled, _phase, _turned) = (false, Phase.None, 0);
    }

    /// <summary>Whether somebody who walks to this avatar has arrived.</summary>
    public bool IsReachedBy(InteractionPlayerController walker) =>
        OffersHand(avatar)
            ? walker.Get<NavAgent>()!.Remaining <= HandReach
            : IsAtRest(walker);

    /// <summary>The way has come to its end.</summary>
    public static bool IsAtRest(InteractionPlayerController walker)
    {
        var agent = walker.Get<NavAgent>()!;
        return agent.Remaining <= agent.StoppingDistance && (!agent.HasPath || agent.Velocity == Vector3.Zero);
    }

    static bool OffersHand(InteractionBaseController target) =>
        target.interactionData.animationType == AnimationType.hold_hand_action;

    void Walk()
    {
        if (Agent.Pending) return;
        if (avatar.receiverController.OrNull() is not { } target || Agent.HasMetDoor)
        {
            GiveUp();
            return;
        }

        avatar.Movement.UpdateAnimatorVelocity(Agent.Velocity.Length());
        if (target.IsReachTargetPoint(avatar))
        {
            if (Vector3.Distance(avatar.Node.Position, target.TargetPosition()) > Agent.Remaining + Astray)
            {
                GiveUp();
                return;
            }

            Agent.ResetPath();
            Agent.Enabled = false;
            avatar.Movement.UpdateAnimatorVelocity(0);
            avatar.interactiveExcuteType = InteractiveExcuteType.Enter;
            Turn(Phase.TurnsThere, target.ControlRotationPoint(avatar, settingOut: false));
            return;
        }

        Agent.Speed = MathF.Pow(avatar.navSpeed, Math.Min(Agent.Remaining / avatar.remainingDistance, 1));
        _stood = Agent.HasPath ? 0 : _stood + Clock.Delta;
        if (_stood > Patience) GiveUp();
    }

    /// <summary>Nobody can get there, or there is nothing any more. The own user is free at once.</summary>
    void GiveUp()
    {
        Stop();
        if (!avatar.IsOwn) return;
        if (avatar.receiverController.OrNull() is { } target)
        {
            target.CancelInteraction(avatar, immediate: true);

            // A closed door is seen.
            if (!Agent.HasMetDoor) UIDialogManager.Instance.Toast(Locale.GetText("TargetWalk/Template/noWay"));
        }

        WorldManager.Instance.SetPathFind(null, null);
        avatar.Refresh();
    }

    void Turn(Phase phase, Vector3 place) => (_phase, _facing, _turned) = (phase, place, 0);

    /// <summary>Only about the upright axis.</summary>
    bool Turned()
    {
        var way = (_facing - avatar.Node.Position) with { Y = 0 };
        if (way == Vector3.Zero) return true;
        _turned += Clock.Delta / TurnSeconds;
        var (yaw, goal) = (avatar.Node.Angles.Y, Maths.ToAngles(Maths.Look(way, Vector3.UnitY)).Y);
        avatar.Node.Angles = new Vector3(0, Maths.LerpAngle(yaw, goal, _turned), 0);
        return _turned >= 1 || Math.Abs(Maths.DeltaAngle(yaw, goal)) < Faces;
    }

    void EndTurn()
    {
        var arrives = _phase == Phase.TurnsThere;
        (_phase, _turned) = (Phase.None, 0);
        avatar.SetTransformInfo();
        if (arrives)
        {
            avatar.Movement.IsPathfind = false;
            _arrived?.Invoke();
        }
        else if (avatar.IsOwn) avatar.SendPose(MoveStatus.Standing);
    }
}
