using Lumo.Character;

namespace Lumo.App.Command;

/// <summary>User id, placement: moves another player's avatar.</summary>
public class CharacterPosition(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments) =>
        LumoCommandResult.Of(
            arguments is [var user, var json]
            && Argument.Number(user, out long userId)
            && Argument.Json(json, out NetworkCharacterData? placement)
            && Place(userId, placement.Value));

    /// <summary>Succeeds also when the player has no avatar.</summary>
    static bool Place(long userId, NetworkCharacterData placement)
    {
        CharacterManager.Instance.GetController(userId).OrNull()?.movementController.OrNull()
            ?.ControlNetworkCharacter(placement);
        return true;
    }
}
