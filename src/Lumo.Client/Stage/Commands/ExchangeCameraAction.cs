/*
 * Turns its single JSON argument into an asset model and bases the result on what
 * LocalAssetManager returns for it.
 */
namespace Lumo.App.Command;

/// <summary>Model: changes the camera shot.</summary>
public class ExchangeCameraAction(string name, int paramCount) : LumoCommand(name, paramCount)
{
    /// <summary>
    /// No argument, or two, gives false before anything is parsed.
    /// </summary>
    public override async Task<LumoCommandResult> RunCommand(string[] arguments) =>
        LumoCommandResult.Of(
            arguments is [var json]
            && Argument.Json(json, out ProduceAssetModel? model)
            && await LocalAssetManager.Instance.SetCameraAction(model));
}
