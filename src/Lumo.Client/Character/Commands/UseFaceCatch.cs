using Lumo.Character;

namespace Lumo.App.Command;

/// <summary>User id, state, driver type: starts or ends the face capture of a room's player.</summary>
public class UseFaceCatch(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments) =>
        LumoCommandResult.Of(
            arguments is [var user, var stateText, var driverText]
            && Argument.Number(user, out long userId)
            && Argument.Number(stateText, out int state)
            && Argument.Number(driverText, out int driver)
            && Unbuilt.FaceCapture.SetFaceCatchState(
                userId, (FaceCatchState)Math.Max(state, 0), (FaceCatchDriverType)driver));
}
