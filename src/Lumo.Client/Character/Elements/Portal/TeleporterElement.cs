using Lumo.Character;

namespace Lumo.World.Element;

/// <summary>A ring of light. Whoever steps into it stands in its partner at once, and stays there.</summary>
public class TeleporterElement : Component
{
    /// <summary>Metres within which the camera is with an avatar in the ring.</summary>
    const float Near = 8;

    public TeleporterElement? TeleportTo;

    public event Action<CharacterMovementController>? OnCharacterTeleport;

    /// <summary>Somebody is on the way here, whose arrival sends nobody back.</summary>
    public bool isBeingTeleportedTo { get; set; }

    protected override void OnTriggerEnter(Collider other)
    {
        // Others are where their own users have them, and would be sent back from there.
        var avatar = CharacterManager.Instance.GetController().OrNull()?.movementController.OrNull();
        if (avatar == null || other.Object != avatar.Object) return;

        // So would who is led by the hand. With a view that is still far away they have come through the rings, else they
        // only pass.
        if (avatar.FollowsNetwork)
        {
            if (Vector3.Distance(Camera.Main!.Node.Position, Node.Position) > Near) LookAhead(Node);
            return;
        }

        if (!isBeingTeleportedTo && TeleportTo)
        {
            TeleportTo.isBeingTeleportedTo = true;
            avatar.SetPositionAndRotation(TeleportTo.Node.Position, TeleportTo.Node.Rotation, true);
            LookAhead(TeleportTo.Node);
            OnCharacterTeleport?.Invoke(avatar);
        }

        isBeingTeleportedTo = false;
    }

    /// <summary>Over there the old view may end at a wall.</summary>
    static void LookAhead(Node place) =>
        CharacterBehaviorController.WorldCamera?.Invoke()?.cmFreeLook.OrNull()?.Heading = place.Angles.Y;
}
