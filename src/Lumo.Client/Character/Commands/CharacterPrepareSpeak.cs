namespace Lumo.App.Command;

/// <summary>User id, flag: shows or hides the bubble of somebody who is typing.</summary>
public class CharacterPrepareSpeak(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments) =>
        LumoCommandResult.Of(
            arguments is [var user, var flag]
            && Argument.Number(user, out long userId)
            && bool.TryParse(flag, out var typing)
            && Unbuilt.CharacterControl.PrepareSpeak(userId, typing));
}
