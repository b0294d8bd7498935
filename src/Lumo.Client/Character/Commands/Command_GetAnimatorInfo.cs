using Lumo.Character;

namespace Lumo.App.Command;

/// <summary>Answers with a report on the own avatar's animation, if there is one.</summary>
public class Command_GetAnimatorInfo(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments) =>
        arguments is [] && CharacterManager.Instance.GetController().OrNull() is { animationController: { } own }
            ? LumoCommandResult.Answer(own)
            : LumoCommandResult.Failed;
}
