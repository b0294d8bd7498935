namespace Lumo.App.Command;

/// <summary>Answers with the camera director, if there is one.</summary>
public class Command_GetCameraInfo(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments) =>
        arguments is [] ? LumoCommandResult.Answer(CameraDirector.Instance.OrNull()) : LumoCommandResult.Failed;
}
