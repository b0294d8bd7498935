using Lumo.Character;

namespace Lumo.World.Element;

/// <summary>A ring of light. Whoever steps into it stands in its partner at once, and stays there.</summary>
public class TeleporterElement : Component
{
    /// <summary>Metres within which the camera is with an avatar in the ring.</summary>
    const float Near = 8;

    /// <summary>Metres from the middle to the side at which one is beside somebody, and still in the ring.</summary>
    const float Beside = 0.7f;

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
            avatar.SetPositionAndRotation(TeleportTo.FreePlace(avatar), TeleportTo.Node.Rotation, true);
            LookAhead(TeleportTo.Node);
            OnCharacterTeleport?.Invoke(avatar);
        }

        isBeingTeleportedTo = false;
    }

    /// <summary>
    /// In the middle, or beside a friend who has gone ahead and waits there. Both take another step or two before they stop.
    /// </summary>
    Vector3 FreePlace(CharacterMovementController comer)
    {
        var waiting = CharacterManager.Instance.GetControllers().Where(other => other.movementController != comer)
            .Select(other => other.Node.Position - Node.Position).Where(way => way.Length() < 3 * Beside).ToList();
        var aside = new[] { 0, Beside, -Beside }.FirstOrDefault(
            side => !waiting.Exists(way => Math.Abs(Vector3.Dot(way, Node.Right) - side) < Beside / 2));
        return Node.Position + aside * Node.Right;
    }

    /// <summary>Over there the old view may end at a wall.</summary>
    static void LookAhead(Node place) =>
        CharacterBehaviorController.WorldCamera?.Invoke()?.cmFreeLook.OrNull()?.Heading = place.Angles.Y;
}
