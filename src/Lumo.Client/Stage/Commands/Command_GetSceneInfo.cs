namespace Lumo.App.Command;

/// <summary>Answers with the controller that dresses the stage.</summary>
public class Command_GetSceneInfo(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments) =>
        arguments is [] ? LumoCommandResult.Answer(BackgroundChangeControl.Instance) : LumoCommandResult.Failed;
}
