using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo;

public partial class LumoNetworkManager
{
    private static partial string? OwnSimplePosition() =>
        CharacterManager.Instance.GetController().OrNull()?.GetSimplePosition();

    private static partial ulong NumberOf(ulong eventId) =>
        WorldManager.Instance.GetActionByEventID(eventId)?.ack ?? 0;

    private static partial void RestoreOwnLookAt() =>
        CharacterManager.Instance.GetController().OrNull()?.behaviorController.OrNull()?.RestoreLookAt();
}
