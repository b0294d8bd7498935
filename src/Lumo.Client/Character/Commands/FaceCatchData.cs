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

        var face = CharacterManager.Instance.GetController(userId).OrNull()?.faceDataSource;
        if (!face) return LumoCommandResult.Done;

        // Whoever has come later has not been told that it moves.
        if (face.M_FaceCatchState == FaceCatchState.none) face.M_FaceCatchState = FaceCatchState.usually;
        face.SetFaceData(sample, true);
        return LumoCommandResult.Done;
    }
}
