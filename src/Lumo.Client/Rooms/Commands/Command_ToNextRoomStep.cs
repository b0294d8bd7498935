using Lumo.App.Panel;

namespace Lumo.App.Command;

/// <summary>Sending panel: the room takes its next step. Without a room the home screen opens.</summary>
public class Command_ToNextRoomStep(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments)
    {
        if (arguments is not [var panel]) return LumoCommandResult.Failed;
        if (Unbuilt.Rooms.InRoom) return LumoCommandResult.Of(Unbuilt.Rooms.ToNextStates(panel));

        UIPanelManager.Instance.PushPanel(UIPanelManager.mainPanel);
        return LumoCommandResult.Done;
    }
}
