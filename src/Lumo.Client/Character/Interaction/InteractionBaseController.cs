using Lumo.Character;
using Lumo.World;

namespace Lumo.Interaction;

public enum InteractiveExcuteType { Enter, Exit }

public enum PlayerInteractionRoleType { sender, receiver, self, none }

/// <summary>
/// An avatar or a thing that an avatar can deal with. Each of the two acts on the other through this.
/// </summary>
public abstract class InteractionBaseController : Component
{
    /// <summary>Metres below a target point within which there must be ground to walk on.</summary>
    const float GroundDepth = 10;

    /// <summary>Metres by which a target point may lie below the ground it stands on.</summary>
    const float Sunk = 0.1f;

    /// <summary>Where an avatar walks to, and what it then faces. Without them, children of these names.</summary>
    public Node? targetPoint, towardsTarget;

    /// <summary>Entered: it is in the middle of something.</summary>
    public InteractiveExcuteType interactiveExcuteType { get; set; } = InteractiveExcuteType.Exit;

    public PlayerInteractionRoleType playerInteractionRoleType { get; set; } = PlayerInteractionRoleType.none;

    public InteractionData interactionData { get; } = new();

    /// <summary>Whom or what it deals with.</summary>
    public InteractionBaseController? receiverController
    {
        get => field.OrNull();
        set;
    }

    /// <summary>The ground below the target point, once <see cref="GetTargetPosition"/> has found it.</summary>
    public Vector3 targetPosition { get; private set; }

    public AnimationEventController? animationEventController { get; private set; }

    /// <summary>The icon that invites to use it.</summary>
    public Waypoint_Indicator? wiTrackIconController
    {
        get => field = field.OrNull() ?? InChildren<Waypoint_Indicator>(inactive: true);
        protected set;
    }

    /// <summary>The icon was tapped.</summary>
    public virtual void DidClickWayPointCallBack() => JoyStick.HaltCurrent();

    public virtual void OpenWayPoint(bool trucking, bool raycast)
    {
        if (wiTrackIconController.OrNull() is not { } icon) return;
        (icon.enableStandardTracking, icon.raycastTarget) = (trucking, raycast);
    }

    /// <summary>Whether somebody can walk here; then <see cref="TargetPosition"/> is where to.</summary>
    public virtual bool GetTargetPosition(InteractionPlayerController walker)
    {
        if (!targetPoint) return false;
        var above = targetPoint.Position + new Vector3(0, Sunk, 0);
        if (!Phys.Ray(above, -Vector3.UnitY, Sunk + GroundDepth, Phys.Ground, out var hit)) return false;
        targetPosition = hit.Point;
        return true;
    }

    public virtual Vector3 TargetPosition() => targetPosition;

    public virtual bool IsReachTargetPoint(InteractionPlayerController walker) => false;

    /// <summary>What a walker turns to, when it sets out and when it has arrived.</summary>
    public virtual Vector3 ControlRotationPoint(InteractionPlayerController walker, bool settingOut) => Node.Position;

    /// <summary>A walk to it has ended.</summary>
    public virtual void PathFindOver() => OpenWayPoint(false, false);

    /// <summary>Ends what the avatar does with it.</summary>
    public virtual void CancelInteraction(InteractionPlayerController user, bool immediate = false)
    {
    }

    /// <summary>Takes the places for hands and feet that go with the clips of a body.</summary>
    public void SetIKTarget(string places)
    {
        if (places != "") animationEventController.OrNull()?.SetTargets(places);
    }

    protected override void OnCreated()
    {
        animationEventController = Get<AnimationEventController>();
        targetPoint = targetPoint.OrNull() ?? Node.Find(nameof(targetPoint));
        towardsTarget = towardsTarget.OrNull() ?? Node.Find(nameof(towardsTarget));
    }
}
