namespace Lumo.App.Command;

/// <summary>User id, placement: moves another player's avatar.</summary>
public class CharacterPosition(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments) =>
        LumoCommandResult.Of(
            arguments is [var user, var json]
            && Argument.Number(user, out long userId)
            && Argument.Json(json, out NetworkCharacterData? placement)
            && Unbuilt.CharacterControl.ControlNetworkCharacter(userId, placement.Value));
}
