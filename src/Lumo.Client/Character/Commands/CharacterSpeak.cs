using Lumo.Character;

namespace Lumo.App.Command;

/// <summary>User id, text: shows a speech bubble. The sender turns the tabs of a text into blanks.</summary>
public class CharacterSpeak(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments)
    {
        if (arguments is not [var user, var text] || !Argument.Number(user, out long userId))
            return LumoCommandResult.Failed;
        CharacterBubbleManager.Instance.Speak(userId, text);
        return LumoCommandResult.Done;
    }
}
