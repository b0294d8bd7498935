using Com.Orvin.Protobuf.Common;
using Lumo.Interaction;

namespace Lumo.Character;

/// <summary>
/// One avatar in a line of people: holds the hand of who walks behind. On the device of the leader it also walks
/// everybody after the one before.
/// </summary>
public class StatefulMultiController : Component
{
    /// <summary>
    /// Degrees to the right and to the left at which somebody behind is out of reach, and turns nobody.
    /// </summary>
    const float OutOfReach = 35, Straight = 30;

    /// <summary>
    /// Shares of the arms' lengths: between the two people at the most, and of the grip below the shoulders.
    /// </summary>
    const float LongestReach = 1.2f, HighGrip = 0.3f, LowGrip = 0.9f;

    /// <summary>The share of the arms' lengths beyond which who is led hurries, so that held hands hang.</summary>
    const float EasyReach = 0.6f;

    /// <summary>The share of an arm that a held hand is below its shoulder at the most.</summary>
    const float Hanging = 0.9f;

    /// <summary>The shares of an arm that its hand gets away from the shoulder without bending the back.</summary>
    const float Stretch = 1.12f;

    /// <summary>How much farther apart the wrists of two are who stand face to face.</summary>
    const float Clasp = 3;

    /// <summary>Metres to the one before up to which somebody comes from behind. Who stands face to face stays there.</summary>
    const float Close = 0.65f;

    /// <summary>Metres between two people of a line at the least: who stands nearer makes room.</summary>
    const float Elbowroom = 0.45f;

    /// <summary>Seconds in which a hand sinks when the line parts.</summary>
    const float SinkSeconds = 0.8f;

    /// <summary>The share of the way in one second that a hand goes towards the grip or away from it.</summary>
    const float HandRate = 4;

    /// <summary>A hand that is let go of stays a little where it was.</summary>
    const float LooseWeight = 0.4f;

    static readonly Vector3 Behind = new(-0.4f, 0, -0.4f);

    /// <summary>Metres to the one before at which somebody stands.</summary>
    public float distanceThreshold = 0.85f;

    /// <summary>The share of the arm of the one before in the place of the grip.</summary>
    public float mainToChildRatio = 0.42f;

    LumoCharaCon _own;
    LumoCharaCon? _child;
    HandTargetManager? _grip;
    bool _holds;

    /// <summary>It plays an action of its own and needs its hands.</summary>
    public bool IsPlayingAnimation
    {
        get;
        set
        {
            field = value;
            if (!value) return;
            LetGo();
            FreeHand(BodyPoint.LeftHand, seconds: 0);
            FreeHand(BodyPoint.RightHand, seconds: 0);
        }
    }

    BodySolver? Body => Solver(_own);

    public void Register(LumoCharaCon hub) => _own = hub;

    /// <summary>Both hands are free at once.</summary>
    public void DisconnectFromTeam()
    {
        LetGo();
        if (_own.assetController.OrNull() is { } body)
        {
            HandTargetManager.Release(body.GetLeftHandPoser());
            HandTargetManager.Release(body.GetRightHandPoser());
        }

        FreeHand(BodyPoint.LeftHand);
        FreeHand(BodyPoint.RightHand);
        _own.movementController.OrNull()?.handHoldDistanceRatio = 1;
    }

    // After the animation, which moves the shoulders, and before the solvers, which move the hands.
    protected override void OnLate()
    {
        if (!StatefulMultiManager.Instance.CheckInTeam(_own.UserId, out var team))
        {
            if (_child) DisconnectFromTeam();
            return;
        }

        var child = Avatar(team.GetChild(_own.UserId));
        if (child != _child) LetGo();
        _child = child;
        if (child && Solver(_own) && Solver(child)) HoldHands(child);
        if (CharacterManager.OwnId is not { } user || !team.IsLedBy(user)) return;
        var invited = Avatar(team.Members[^1]).OrNull()?.interactionController.OrNull()?.receiverController;
        if (invited is InteractionPlayerController) Face(invited.Node.Position - Node.Position);
        else if (_own.UserId != user && Avatar(team.GetParent(_own.UserId)).OrNull() is { } parent) Follow(parent, team.Members);
    }

    static LumoCharaCon? Avatar(long userId) => userId == 0 ? null : CharacterManager.Instance.GetController(userId);

    static BodySolver? Solver(LumoCharaCon avatar) =>
        avatar.assetController.OrNull()?.GetGrounder().OrNull()?.Solver;

    static void Lead(Effector hand, Vector3 place, Quaternion turn, float pull, float twist)
    {
        var share = HandRate * Clock.Delta;
        (hand.Target, hand.Position, hand.Rotation) = (null, place, turn);
        hand.PositionWeight = Maths.Lerp(hand.PositionWeight, pull, share);
        hand.RotationWeight = Maths.Lerp(hand.RotationWeight, twist, share);
    }

    void HoldHands(LumoCharaCon child)
    {
        var (own, other) = (_own.assetController!.characterBodyInfo, child.assetController!.characterBodyInfo);
        var (arms, way) = (own.ArmLength + other.ArmLength, child.Node.Position - Node.Position);
        if (arms <= 0) return;
        var reach = way.Length() / arms;
        child.movementController!.handHoldDistanceRatio = Math.Clamp(MathF.Pow(reach / EasyReach, 4), 1, 20);

        var grip = Grip();
        var (from, to) = (Body!.Bones.UpperArms[0]!.Position, Solver(child)!.Bones.UpperArms[1]!.Position);
        var place = Vector3.Lerp(from, to, Maths.Clamp01(2 * own.ArmLength * mainToChildRatio / arms))
            - Vector3.UnitY * (Maths.Lerp(LowGrip, HighGrip, reach) * arms);

        // Of people who stand close together or on stairs, or are unlike in size, the hands would meet where arms do not
        // reach, and their backs would bend.
        place.Y = Math.Max(place.Y, Math.Max(Lowest(from, own.ArmLength), Lowest(to, other.ArmLength)));
        var level = Vector3.UnitY * (own.ShoulderHeight - own.ArmLength - other.ShoulderHeight + other.ArmLength);
        grip.Node.Place(
            _holds ? Vector3.Lerp(grip.Node.Position, place, 0.5f) : place, Maths.Look(level - way, Vector3.UnitY));
        if (IsPlayingAnimation
            || child.interactionController.OrNull()?.statefulMultiController.OrNull()?.IsPlayingAnimation == true)
            return;

        var angle = Maths.SignedAngle(Node.Forward, way with { Y = 0 }, Vector3.UnitY);
        var holds = reach <= LongestReach && angle is <= OutOfReach or 180;
        var twist = holds && Math.Abs(angle) >= 90 ? 1 : 0;
        var (left, right) = (grip.leftHandTarget, grip.rightHandTarget);
        Lead(Body[BodyPoint.LeftHand], twist == 1 ? left.Position : Vector3.Lerp(Wrist(left), Wrist(right), 0.3f),
            left.Rotation, holds ? 1 : 0, twist);
        Lead(Solver(child)![BodyPoint.RightHand], Wrist(right), right.Rotation, holds ? 1 : LooseWeight, twist);
        if (holds && !_holds)
        {
            _holds = true;
            grip.GrabLeft(_own.assetController.GetLeftHandPoser());
            grip.GrabRight(child.assetController.GetRightHandPoser());
        }
        else if (!holds) OpenFingers();

        float Lowest(Vector3 shoulder, float arm)
        {
            var (aside, stretched) = (((place - shoulder) with { Y = 0 }).Length(), Stretch * arm);
            return shoulder.Y - Math.Min(Hanging * arm, MathF.Sqrt(Math.Max(stretched * stretched - aside * aside, 0)));
        }

        // Hands that come from opposite sides clasp each other.
        Vector3 Wrist(Node hand) =>
            twist == 1 ? hand.Position : grip.Node.PointToWorld(Clasp * hand.LocalPosition with { X = 0 });
    }

    HandTargetManager Grip()
    {
        if (_grip) return _grip;
        return _grip = Copy(Assets.Load<SceneObject>("HandTarget")!, Node).Get<HandTargetManager>()!;
    }

    void OpenFingers()
    {
        if (!_holds) return;
        _holds = false;
        HandTargetManager.Release(_own.assetController.OrNull()?.GetLeftHandPoser());
        HandTargetManager.Release(_child.OrNull()?.assetController.OrNull()?.GetRightHandPoser());
    }

    /// <summary>Of the hand behind.</summary>
    void LetGo()
    {
        OpenFingers();
        _child.OrNull()?.interactionController.OrNull()?.statefulMultiController.OrNull()
            ?.FreeHand(BodyPoint.RightHand);
        _child = null;
    }

    void FreeHand(BodyPoint point, float seconds = SinkSeconds)
    {
        if (Body.OrNull() is not { } body) return;
        var hand = body[point];
        if (seconds == 0) Lead(0);
        else Tween.To(() => hand.PositionWeight, Lead, 0, seconds, this);

        void Lead(float weight) => hand.PositionWeight = hand.RotationWeight = weight;
    }

    void Face(Vector3 direction)
    {
        if (IsAside(direction))
            _own.movementController!.SetTargetRotation(Maths.ToAngles(Maths.Look(direction, Vector3.UnitY)));
    }

    bool IsAside(Vector3 direction) => Maths.Angle(Node.Forward with { Y = 0 }, direction with { Y = 0 }) > Straight;

    /// <summary>Whoever has come to the last in line may stand in somebody else.</summary>
    bool IsCrowded(IReadOnlyList<long> line)
    {
        for (var i = 0; i < line.Count; i++)
        {
            if (line[i] != _own.UserId && Avatar(line[i]).OrNull() is { } other
                && Vector3.Distance(other.Node.Position, Node.Position) < Elbowroom) return true;
        }

        return false;
    }

    void Follow(LumoCharaCon parent, IReadOnlyList<long> line)
    {
        var (way, movement) = (parent.Node.Position - Node.Position, _own.movementController!);
        var isBehind = Vector3.Dot(way, parent.Node.Forward) > 0;
        var isThere = way.Length() < (isBehind ? Close : distanceThreshold) && !IsCrowded(line);
        var goal = isThere ? Node.Position : parent.Node.PointToWorld(Behind);
        var looks = isThere ? way : goal - Node.Position;
        movement.ControlNetworkCharacter(new()
        {
            Position = goal,
            Angle = isThere && !IsAside(way)
                ? Node.Angles
                : Maths.ToAngles(Maths.Look(looks with { Y = 0 }, Vector3.UnitY)),
            MoveStatus = isThere ? MoveStatus.Standing : MoveStatus.Moving,
        });
    }
}
