namespace Lumo.App.Command;

/// <summary>
/// "-to" with any number: looks through the avatar's eyes. "-back": returns from there to the view of the world. Who has
/// begun to shoot meanwhile keeps the view of the shoot.
/// </summary>
public class ExChangeCamera(string name, int paramCount) : InstantCommand(name, paramCount)
{
    const float BlendSeconds = 0.3f;

    static bool LooksOutOfOwnEyes =>
        CameraDirector.Instance.OrNull()?.GetCameraStatus() == CameraDirector.CameraStatus.FirstPerson;

    protected override LumoCommandResult Run(string[] arguments) => arguments switch
    {
        [] => LumoCommandResult.Failed,
        [_, var number] when !Argument.Number<int>(number, out _) => LumoCommandResult.Failed,
        ["-to", _] => BlendTo(CameraDirector.CameraStatus.FirstPerson),
        ["-back", ..] when LooksOutOfOwnEyes => BlendTo(CameraDirector.CameraStatus.World),
        _ => LumoCommandResult.Done
    };

    static LumoCommandResult BlendTo(CameraDirector.CameraStatus view)
    {
        CameraDirector.Instance.OrNull()?.SetCameraStatus(view, BlendSeconds);
        return LumoCommandResult.Done;
    }
}
