using Lumo.Character;

namespace Lumo;

public partial class LumoNetworkManager
{
    private static partial string? OwnSimplePosition() =>
        CharacterManager.Instance.GetController().OrNull()?.GetSimplePosition();

    private static partial void RestoreOwnLookAt() =>
        CharacterManager.Instance.GetController().OrNull()?.behaviorController.OrNull()?.RestoreLookAt();
}
