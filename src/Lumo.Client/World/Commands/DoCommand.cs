using Lumo.World.Element;

namespace Lumo.App.Command;

/// <summary>
/// Line with "\t" for its tabs, hook, element id: runs the line when a use of the element begins or ends. Without that
/// element nothing happens.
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
        if (BackgroundChangeControl.Instance.FindMapElement(elementId).OrNull() is not { } place)
            return LumoCommandResult.Done;

        if (hook == "-startinterelement")
        {
            place.OnInteractionBegin += RunLine;
            if (place is NormalElementComponent seats) seats.firstPerson = true;
        }
        else if (hook == "-endinterelement")
        {
            place.OnInteractionEnd += RunLine;
        }

        return LumoCommandResult.Done;

        void RunLine() => CommandManager.Instance.CommandParser(line).Forget();
    }
}
