namespace Lumo.App.Command;

/// <summary>Answers with the room manager.</summary>
public class Command_GetMapInfo(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments) =>
        arguments is [] ? LumoCommandResult.Answer(RoomManager.Instance) : LumoCommandResult.Failed;
}
