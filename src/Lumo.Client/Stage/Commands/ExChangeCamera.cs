using static Lumo.CameraDirector;

namespace Lumo.App.Command;

/// <summary>
/// "-to" with any number: looks through the avatar's eyes. "-back": returns from there to the view of the world. Who has
/// begun to shoot meanwhile keeps the view of the shoot.
/// </summary>
public class ExChangeCamera(string name, int paramCount) : InstantCommand(name, paramCount)
{
    const float BlendSeconds = 0.3f;

    protected override LumoCommandResult Run(string[] arguments) => arguments switch
    {
        [] => LumoCommandResult.Failed,
        [_, var number] when !Argument.Number<int>(number, out _) => LumoCommandResult.Failed,
        ["-to", _] => Blend(CameraStatus.World, CameraStatus.FirstPerson),
        ["-back", ..] => Blend(CameraStatus.FirstPerson, CameraStatus.World),
        _ => LumoCommandResult.Done
    };

    static LumoCommandResult Blend(CameraStatus from, CameraStatus to)
    {
        if (CameraDirector.Instance.OrNull() is { } director && director.GetCameraStatus() == from)
            director.SetCameraStatus(to, BlendSeconds);
        return LumoCommandResult.Done;
    }
}
