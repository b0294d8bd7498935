using Lumo.App.Panel;

namespace Lumo.App.Command;

/// <summary>Sending panel: the room takes its next step. Without a room the home screen opens.</summary>
public class Command_ToNextRoomStep(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments)
    {
        if (arguments is not [var panel]) return LumoCommandResult.Failed;
        if (PendingCommands.InRoom) return LumoCommandResult.Of(PendingCommands.ToNextStates(panel));

        UIPanelManager.Instance.PushPanel(UIPanelManager.mainPanel);
        return LumoCommandResult.Done;
    }
}
