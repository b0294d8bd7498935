namespace Lumo.App.Command;

/// <summary>Number: the channel in which the next map is entered. Answers with it.</summary>
public class Command_SetWorldChannel(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments)
    {
        if (arguments is not [var text] || !Argument.Number(text, out int channel)) return LumoCommandResult.Failed;

        App.Instance.WorldChannel = channel;
        return LumoCommandResult.Answer(channel);
    }
}
