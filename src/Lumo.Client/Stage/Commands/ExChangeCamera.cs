namespace Lumo.App.Command;

/// <summary>
/// "-to" with any number: looks through the avatar's eyes. "-back": returns to the view of the world.
/// </summary>
public class ExChangeCamera(string name, int paramCount) : InstantCommand(name, paramCount)
{
    const float BlendSeconds = 0.3f;

    protected override LumoCommandResult Run(string[] arguments) => arguments switch
    {
        [] => LumoCommandResult.Failed,
        [_, var number] when !Argument.Number<int>(number, out _) => LumoCommandResult.Failed,
        ["-to", _] => BlendTo(CameraDirector.CameraStatus.FirstPerson),
        ["-back", ..] => BlendTo(CameraDirector.CameraStatus.World),
        _ => LumoCommandResult.Done
    };

    static LumoCommandResult BlendTo(CameraDirector.CameraStatus view)
    {
        CameraDirector.Instance.OrNull()?.SetCameraStatus(view, BlendSeconds);
        return LumoCommandResult.Done;
    }
}
