using Lumo.Character;

namespace Lumo.World.Element;

/// <summary>A ring of light. Whoever steps into it stands in its partner at once, and stays there.</summary>
public class TeleporterElement : Component
{
    public TeleporterElement? TeleportTo;

    public event Action<CharacterMovementController>? OnCharacterTeleport;

    /// <summary>Somebody is on the way here, whose arrival sends nobody back.</summary>
    public bool isBeingTeleportedTo { get; set; }

    protected override void OnTriggerEnter(Collider other)
    {
        if (other.Object.Tag != "Character") return;
        if (!isBeingTeleportedTo && TeleportTo && other.Get<CharacterMovementController>().OrNull() is { } avatar)
        {
            TeleportTo.isBeingTeleportedTo = true;
            avatar.SetPositionAndRotation(TeleportTo.Node.Position, TeleportTo.Node.Rotation, true);
            if (CharacterManager.Instance.GetController().OrNull()?.movementController == avatar) LookAhead(TeleportTo.Node);
            OnCharacterTeleport?.Invoke(avatar);
        }

        isBeingTeleportedTo = false;
    }

    /// <summary>Over there the old view may end at a wall.</summary>
    static void LookAhead(Node place) =>
        CharacterBehaviorController.WorldCamera?.Invoke()?.cmFreeLook.OrNull()?.Heading = place.Angles.Y;
}
