namespace Lumo.App.Command;

/// <summary>
/// Line with "\t" for its tabs, hook, element id: runs the line when a use of the element begins or ends.
/// </summary>
public class DoCommand(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments)
    {
        if (arguments is not [var escaped, var hook, var element, ..] || !Argument.Number(element, out ulong elementId))
        {
            return LumoCommandResult.Failed;
        }

        var line = escaped.Replace(@"\t", "\t");
        return hook switch
        {
            "-startinterelement" => LumoCommandResult.Of(Unbuilt.Worlds.OnInteractionBegin(elementId, RunLine)),
            "-endinterelement" => LumoCommandResult.Of(Unbuilt.Worlds.OnInteractionEnd(elementId, RunLine)),
            _ => LumoCommandResult.Done
        };

        void RunLine() => CommandManager.Instance.CommandParser(line).Forget();
    }
}
