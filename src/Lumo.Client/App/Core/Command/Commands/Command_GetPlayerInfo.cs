using Lumo.Character;

namespace Lumo.App.Command;

/// <summary>Answers with the registry of avatars.</summary>
public class Command_GetPlayerInfo(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments) =>
        arguments is [] ? new LumoCommandResult(1, CharacterManager.Instance) : LumoCommandResult.Failed;
}
