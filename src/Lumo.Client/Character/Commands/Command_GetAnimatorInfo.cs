namespace Lumo.App.Command;

/// <summary>Answers with a report on the own avatar's animation, if there is one.</summary>
public class Command_GetAnimatorInfo(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments) =>
        arguments is [] ? Unbuilt.CharacterControl.AnimationReport() : LumoCommandResult.Failed;
}
