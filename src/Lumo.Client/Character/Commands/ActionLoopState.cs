namespace Lumo.App.Command;

/// <summary>User id, flag: whether that avatar's action repeats.</summary>
public class ActionLoopState(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments) =>
        LumoCommandResult.Of(
            arguments is [var user, var flag]
            && Argument.Number(user, out long userId)
            && bool.TryParse(flag, out var loops)
            && Unbuilt.CharacterControl.SetLoopState(userId, loops));
}
