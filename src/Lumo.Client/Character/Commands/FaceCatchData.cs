using Lumo.Character;

namespace Lumo.App.Command;

/// <summary>User id, sample: moves the face of a room's player. Without that avatar nothing happens.</summary>
public class FaceCatchData(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments)
    {
        if (arguments is not [var user, var json]
            || !Argument.Number(user, out long userId)
            || !Argument.Json(json, out FaceDetection.BlendShapeData? sample)) return LumoCommandResult.Failed;

        CharacterManager.Instance.GetController(userId).OrNull()?.faceDataSource.OrNull()?.SetFaceData(sample, true);
        return LumoCommandResult.Done;
    }
}
