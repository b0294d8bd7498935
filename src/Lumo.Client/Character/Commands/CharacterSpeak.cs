namespace Lumo.App.Command;

/// <summary>User id, text: shows a speech bubble. The sender turns the tabs of a text into blanks.</summary>
public class CharacterSpeak(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments) =>
        LumoCommandResult.Of(
            arguments is [var user, var text]
            && Argument.Number(user, out long userId)
            && Unbuilt.CharacterControl.Speak(userId, text));
}
