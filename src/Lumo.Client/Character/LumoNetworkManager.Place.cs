using Lumo.App.Produce;
using Lumo.Character;
using Lumo.Interaction;

namespace Lumo;

// What requests have to know of the own avatar.
public partial class LumoNetworkManager
{
    static LumoCharaCon? OwnAvatar => CharacterManager.Instance.GetController().OrNull();

    private static partial ulong NumberOf(ulong eventId) =>
        WorldManager.Instance.GetActionByEventID(eventId)?.ack ?? 0;

    private static partial void RestoreOwnLookAt() => OwnAvatar.OrNull()?.behaviorController.OrNull()?.RestoreLookAt();

    private static partial string? OwnSimplePosition() => OwnAvatar.OrNull()?.GetSimplePosition();

    private static partial bool OwnAvatarHoldsHands() =>
        CharacterManager.OwnId is { } own && StatefulMultiManager.Instance.CheckInTeam(own, out _);

    private static partial bool StopWaitingForAction()
    {
        var own = OwnAvatar.OrNull()?.interactionController;
        if (!own || own.playerInteractionRoleType != PlayerInteractionRoleType.receiver) return false;
        own.CancelInteraction(own);
        return true;
    }
}
