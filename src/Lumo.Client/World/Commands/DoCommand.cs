using Lumo.World.Element;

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
            "-startinterelement" => Hook(static (element, run) => element.OnInteractionBegin += run),
            "-endinterelement" => Hook(static (element, run) => element.OnInteractionEnd += run),
            _ => LumoCommandResult.Done
        };

        LumoCommandResult Hook(Action<MapElementComponent, Action> add)
        {
            if (BackgroundChangeControl.Instance.FindMapElement(elementId).OrNull() is not { } element) return LumoCommandResult.Failed;
            add(element, RunLine);
            return LumoCommandResult.Done;
        }

        void RunLine() => CommandManager.Instance.CommandParser(line).Forget();
    }
}
