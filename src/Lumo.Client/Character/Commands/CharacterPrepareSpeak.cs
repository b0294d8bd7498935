using Lumo.Character;

namespace Lumo.App.Command;

/// <summary>User id, flag: shows or hides the bubble of somebody who is typing.</summary>
public class CharacterPrepareSpeak(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments)
    {
        if (arguments is not [var user, var flag] || !Argument.Number(user, out long userId)
            || !bool.TryParse(flag, out var typing)) return LumoCommandResult.Failed;
        CharacterBubbleManager.Instance.PrepareSpeak(userId, typing);
        return LumoCommandResult.Done;
    }
}
