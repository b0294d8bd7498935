using Lumo.App.Panel;

namespace Lumo.App.Command;

/// <summary>Sending panel: the room takes a step back. Without a room the top panel closes.</summary>
public class Command_ToLastRoomStep(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments)
    {
        if (arguments is not [var panel]) return LumoCommandResult.Failed;
        if (Unbuilt.Rooms.InRoom) return LumoCommandResult.Of(Unbuilt.Rooms.ToLastStates(panel));

        UIPanelManager.Instance.PopPanel();
        return LumoCommandResult.Done;
    }
}
