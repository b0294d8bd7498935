using Lumo.App.Panel;

namespace Lumo.App.Command;

/// <summary>Sending panel: the room takes a step back. Without a room the top panel closes.</summary>
public class Command_ToLastRoomStep(string name, int paramCount) : LumoCommand(name, paramCount)
{
    public override async Task<LumoCommandResult> RunCommand(string[] arguments)
    {
        if (arguments is not [var panel]) return LumoCommandResult.Failed;
        if (RoomManager.Instance.ActiveRoom?.RoomStepMachine is { } steps) await steps.ToLastStates(panel);
        else UIPanelManager.Instance.PopPanel();
        return LumoCommandResult.Done;
    }
}
