using Lumo.App.Panel;

namespace Lumo.App.Command;

/// <summary>Sending panel: the room takes its next step. Without a room the home screen opens.</summary>
public class Command_ToNextRoomStep(string name, int paramCount) : LumoCommand(name, paramCount)
{
    public override async Task<LumoCommandResult> RunCommand(string[] arguments)
    {
        if (arguments is not [var panel]) return LumoCommandResult.Failed;
        if (RoomManager.Instance.ActiveRoom?.RoomStepMachine is { } steps) await steps.ToNextStates(panel);
        else UIPanelManager.Instance.PushPanel(UIPanelManager.mainPanel);
        return LumoCommandResult.Done;
    }
}
