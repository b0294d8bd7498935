using Lumo.Character;

namespace Lumo.App.Command;

/// <summary>Answers with the registry of avatars.</summary>
public class Command_GetPlayerInfo(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments) =>
        arguments is [] ? LumoCommandResult.Answer(CharacterManager.Instance) : LumoCommandResult.Failed;
}
