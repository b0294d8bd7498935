using Lumo.Character;

namespace Lumo.App.Command;

/// <summary>User id, sample: moves the face of a room's player.</summary>
public class FaceCatchData(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments) =>
        LumoCommandResult.Of(
            arguments is [var user, var json]
            && Argument.Number(user, out long userId)
            && Argument.Json(json, out FaceDetection.BlendShapeData? sample)
            && Unbuilt.FaceCapture.SetFaceData(userId, sample));
}
