using Lumo.Character;

namespace Lumo.App.Command;

/// <summary>
/// User id, state, driver type: starts or ends the face capture of a room's player. Without that avatar nothing
/// happens.
/// </summary>
public class UseFaceCatch(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments)
    {
        if (arguments is not [var user, var stateText, var driverText]
            || !Argument.Number(user, out long userId)
            || !Argument.Number(stateText, out int state)
            || !Argument.Number(driverText, out int driver)) return LumoCommandResult.Failed;

        var source = CharacterManager.Instance.GetController(userId).OrNull()?.faceDataSource;
        source.OrNull()?.M_FaceCatchState = (FaceCatchState)Math.Max(state, 0);
        if (state > 0)
        {
            var presets = source.OrNull()?.InChildren<LumoFaceCapturePresets>(inactive: true);
            presets.OrNull()?.LoadRemoteFaceDriver((FaceCatchDriverType)driver);
        }

        return LumoCommandResult.Done;
    }
}
