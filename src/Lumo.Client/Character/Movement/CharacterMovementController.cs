using Com.Orvin.Protobuf.Common;
using Lumo.App.Tool;

namespace Lumo.Character;

/// <summary>
/// Moves one avatar: by its user's stick, or after the poses that come from the network. While it finds its own way, a
/// navigation agent moves it instead; with physics off it stays where it is put.
/// </summary>
public class CharacterMovementController : Component, IMotorDriver
{
    static readonly int TurnId = Animator.ParamId("turn"), JumpId = Animator.ParamId("Jump");
    static readonly int GroundedId = Animator.ParamId("Grounded"), FreeFallId = Animator.ParamId("FreeFall");
    static readonly int MultiplierId = Animator.ParamId("movementMultiplier");

    /// <summary>The pace of the steps by the length of the legs.</summary>
    public Curve LegLengthMovementMultiplier;

    /// <summary>Metres a second. A pose from the network that is so many metres away is taken at once.</summary>
    public float maxStableMoveSpeed = 4;

    /// <summary>A push of the stick that is shorter only turns the avatar.</summary>
    public float moveActivationThreshold = 0.3f;

    /// <summary>Seconds to turn.</summary>
    public float _orientationDamping = 0.4f, _stationaryOrientationDamping = 0.6f;

    public float _stableMovementSharpness = 8, _maxAirMoveSpeed = 3, _airAccelerationSpeed = 2, _drag = 0.1f;
    public float JumpSpeed = 5;
    public Vector3 Gravity = new(0, -9.81f, 0);

    /// <summary>Metres and degrees of one step of being moved by hand.</summary>
    public Vector3 simpleMoveSpeed = Vector3.One, simpleRotateSpeed = Vector3.One;

    /// <summary>How much faster somebody closes up whom the own avatar leads by the hand.</summary>
    public float handHoldDistanceRatio = 1;

    /// <summary>Hear of every tick of the own avatar's reports; the world camera follows them.</summary>
    public Action? DoWhenMoving, DoWhenNotMoving;

    readonly StickWalk _stick;
    readonly PoseChase _chase;
    Animator _animator;
    MovementSyncing? _reports;
    TeamHint? _hint;
    Vector3 _turnSpeed;

    public CharacterMovementController() => (_stick, _chase) = (new(this), new(this));

    /// <summary>The user has switched the own avatar's physics by moving it. Rooms pass it on.</summary>
    public static event Action<bool>? PhysicsSwitched;

    public CharacterMotor Motor { get; private set; }

    /// <summary>The line of hand holders that the avatar walks in. Who only holds out a hand walks alone.</summary>
    public WorldTeamInfo? Line =>
        StatefulMultiManager.Instance.CheckInTeam(Hub.UserId, out var line) && line.MemberCount > 1 ? line : null;

    /// <summary>Somebody else leads it by the hand.</summary>
    internal bool IsLed => Line?.IsLedBy(Hub.UserId) == false;

    /// <summary>It walked by its own power in the last step.</summary>
    public bool IsMoving { get; set; }

    /// <summary>Its user holds the stick.</summary>
    public bool IsControlling { get; set; }

    /// <summary>A navigation agent walks it.</summary>
    public bool IsPathfind
    {
        get;
        set
        {
            field = value;
            SetMotorPathFind(value);
        }
    }

    /// <summary>Off, it neither falls nor walks, and stands as on level ground.</summary>
    public bool UsePhysics
    {
        get => Motor.OrNull()?.Enabled == true;
        set
        {
            Motor.OrNull()?.Enabled = value;
            if (value) return;
            StandStill();

            // Somebody who is lifted up would else keep the feet on the ground.
            Grounder.OrNull()?.Weight = 0;
        }
    }

    internal LumoCharaCon Hub { get; private set; }

    internal CharacterAnimationController Animation { get; private set; }

    internal Vector3 TargetPosition { get; set; }

    /// <summary>Where its own user has it. The picture comes after that.</summary>
    internal Vector3 TruePosition => FollowsNetwork ? TargetPosition : Node.Position;

    /// <summary>Degrees; only the yaw counts.</summary>
    internal Vector3 TargetRotation { get; set; }

    internal bool FollowsNetwork { get; set; }

    /// <summary>As the finger has it: up is straight on.</summary>
    internal Vector2 StickPush { get; private set; }

    FootGrounder? Grounder => Hub.OrNull()?.assetController.OrNull()?.GetGrounder();

    public void Register(LumoCharaCon hub) => Hub = hub;

    /// <summary>At once: without gliding over. So below.</summary>
    public void SetPosition(Vector3 position, bool atOnce)
    {
        TargetPosition = position;
        Motor.SetPosition(position, atOnce);
    }

    public void SetRotation(Quaternion rotation, bool atOnce)
    {
        TargetRotation = Maths.ToAngles(rotation);
        Motor.SetRotation(rotation, atOnce);
    }

    /// <param name="position">In the world.</param>
    /// <param name="rotation">Degrees.</param>
    /// <param name="atOnce">Without gliding over.</param>
    public void SetPositionAndRotation(Vector3 position, Vector3 rotation, bool atOnce) =>
        SetPositionAndRotation(position, Maths.FromAngles(rotation), atOnce);

    public void SetPositionAndRotation(Vector3 position, Quaternion rotation, bool atOnce)
    {
        (TargetPosition, TargetRotation) = (position, Maths.ToAngles(rotation));
        Motor.SetPose(position, rotation, atOnce);
    }

    public void SetTargetRotation(Vector3 rotation) => TargetRotation = rotation;

    public Vector3 GetTargetRotation() => TargetRotation;

    public void SetCapsuleDimensions(float radius, float height, float center) =>
        Motor.SetCapsule(radius, height, center);

    public void SetCollidableLayers(uint layers) => Motor.Layers = layers;

    /// <summary>Leaves <see cref="IsPathfind"/> as it is.</summary>
    public void SetMotorPathFind(bool isPathFind) => Motor.PathFinding = isPathFind;

    public void SetMovementMultiplier(float legLength) =>
        _animator.SetFloat(MultiplierId, LegLengthMovementMultiplier.At(legLength));

    /// <summary>For whoever else moves the avatar.</summary>
    public void UpdateAnimatorVelocity(float speed) => Animation.CharacterMove(speed);

    /// <summary>
    /// The push of the stick, seen from the camera; at most 1 long. Who is led by the hand cannot walk, and is shown
    /// how to let go instead.
    /// </summary>
    public void SetInputs(Vector2 amount)
    {
        if (IsLed)
        {
            (_hint ??= new TeamHint(this)).Show();
            return;
        }

        (FollowsNetwork, StickPush) = (false, amount);
        _stick.Push(amount);
    }

    public void Jump() => _stick.Jumps = true;

    /// <summary>A pose that the avatar has on the screen of its user, or that its leader gives it.</summary>
    public void ControlNetworkCharacter(NetworkCharacterData pose)
    {
        FollowsNetwork = true;
        if (UsePhysics) _chase.Aim(pose);
        else SetPositionAndRotation(pose.Position, pose.Angle, pose.MoveStatus == MoveStatus.End);
    }

    /// <summary>Begins or ends telling the others where the own avatar is.</summary>
    public void SyncMovement(bool start)
    {
        FollowsNetwork = false;
        if (_reports == null && !start) return;
        _reports?.Stop();
        _reports = start ? new MovementSyncing(this) : null;
        if (start) return;
        SetMotorPathFind(false);
        StandStill();
    }

    /// <summary>
    /// Moves and turns the avatar by hand: a start, then one call for each step, then an end. Physics stay off until
    /// the stick is used.
    /// </summary>
    public void AsyncSimpleMove(LocationChangeData change)
    {
        DebugTool.D($"{change}");
        switch (change.status)
        {
            case MoveStatus.Start:
                SwitchPhysics(false);
                break;
            case MoveStatus.End:
                SetPositionAndRotation(Node.Position, Node.Angles, true);
                break;
            default:
                Node.Position += change.positionOff * simpleMoveSpeed;
                Node.Angles += change.angleOff * simpleRotateSpeed;
                break;
        }
    }

    /// <summary>The user's own doing, of which a room tells the others.</summary>
    public void SwitchPhysics(bool on)
    {
        UsePhysics = on;
        PhysicsSwitched?.Invoke(on);
    }

    /// <summary>Turns the avatar of somebody who takes a selfie, with steps on the spot.</summary>
    public void UpdateSelfieActions(CharacherSelfieInfo pose)
    {
        var before = Node.Angles.Y;
        SetPositionAndRotation(Node.Position, pose.rotation, true);
        Animation.CharacterTurning(Maths.DeltaAngle(Node.Angles.Y, before));
    }

    /// <summary>Tells the others in the room how the own avatar is turned for a selfie.</summary>
    public void SyncSelfieActions(Quaternion rotation)
    {
        var pose = JsonText.Write(new CharacherSelfieInfo { rotation = rotation });
        LumoNetworkManager.Instance.AsyncCommand(
            $"character_selfie\t{CharacterManager.OwnId}\t{pose}", null, ReceiverGroup.Others);
    }

    /// <summary>Lines for the log.</summary>
    public string GetLog() => $"位置: {Node.Position}\n旋转: {Node.Angles}\n"
        + $"是否远程控制移动: {FollowsNetwork}\nIsJoyStickMove: {IsControlling}\n是否同步移动: {_reports != null}\n"
        + $"Motor Pathfind: {Motor.PathFinding}\n是否寻路: {IsPathfind}\r";

    void IMotorDriver.BeforeCharacterUpdate(float dt)
    {
    }

    void IMotorDriver.PostGroundingUpdate(float dt)
    {
        var (ground, before) = (Motor.Ground, Motor.LastGround);
        _animator.SetBool(GroundedId, ground.Any);
        _animator.SetBool(FreeFallId, !ground.Any && !before.Any && Motor.Velocity.Y < 0);
        if (!Hub.IsLoading) Grounder.OrNull()?.Weight = ground.Any ? 1 : 0;
    }

    void IMotorDriver.UpdateRotation(ref Quaternion rotation, float dt)
    {
        var time = FollowsNetwork ? _chase.TurnSeconds(dt) : _stick.TurnSeconds;
        var angles = Maths.ToAngles(rotation);
        angles = new Vector3(
            Maths.DampAngle(angles.X, 0, ref _turnSpeed.X, time, dt),
            Maths.DampAngle(angles.Y, TargetRotation.Y, ref _turnSpeed.Y, time, dt),
            Maths.DampAngle(angles.Z, 0, ref _turnSpeed.Z, time, dt));
        rotation = Maths.FromAngles(angles);
        _animator.SetFloat(TurnId, _turnSpeed.Y);
    }

    void IMotorDriver.UpdateVelocity(ref Vector3 velocity, float dt)
    {
        velocity = FollowsNetwork ? _chase.Velocity(dt) : _stick.Velocity(velocity, dt);
    }

    void IMotorDriver.AfterCharacterUpdate(float dt) => _stick.Jumps = false;

    void IMotorDriver.Turned(float degrees) => TargetRotation += degrees * Vector3.UnitY;

    /// <summary>Tells the others where it is.</summary>
    internal void SendPose(Vector3 angles, MoveStatus status)
    {
        var place = Node.Position;
        LumoNetworkManager.Instance.Move(place.X, place.Y, place.Z, angles.X, angles.Y, angles.Z, status);
    }

    internal void PlayJump() => _animator.Fire(JumpId);

    protected override void OnCreated()
    {
        (Motor, _animator) = (Get<CharacterMotor>()!, Get<Animator>()!);
        Animation = Get<CharacterAnimationController>()!;
        Motor.Driver = this;
        UsePhysics = LumoPhysics.Instance.UsePhysics;
    }

    /// <summary>What an avatar does by the frame ends when a screen hides it.</summary>
    protected override void OnEnabled()
    {
        if (_reports != null) SyncMovement(true);
    }

    void StandStill()
    {
        Animation.CharacterMove(0);
        _animator.SetFloat(TurnId, 0);
        _animator.SetBool(FreeFallId, false);
        _animator.SetBool(GroundedId, true);
        _animator.Unfire(JumpId);
    }
}
