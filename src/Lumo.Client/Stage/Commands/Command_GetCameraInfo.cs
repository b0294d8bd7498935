namespace Lumo.App.Command;

/// <summary>Answers with the camera director, if there is one.</summary>
public class Command_GetCameraInfo(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments) =>
        arguments is [] && CameraDirector.Instance
            ? LumoCommandResult.Answer(CameraDirector.Instance)
            : LumoCommandResult.Failed;
}
