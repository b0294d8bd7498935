using Lumo.Character;

namespace Lumo.App.Command;

/// <summary>Answers with a report on the own avatar's animation, if there is one.</summary>
public class Command_GetAnimatorInfo(string name, int paramCount) : InstantCommand(name, paramCount)
{
    static string? Report =>
        CharacterManager.Instance.GetController().OrNull()?.animationController.OrNull()?.ToString();

    protected override LumoCommandResult Run(string[] arguments) =>
        arguments is [] ? LumoCommandResult.Answer(Report) : LumoCommandResult.Failed;
}
