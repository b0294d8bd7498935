/*
 * Passes the model parsed from its one JSON argument to LocalAssetManager and waits for the
 * outcome.
 */
namespace Lumo.App.Command;

/// <summary>Model: changes the filter of the camera.</summary>
public class ExchangeFilter(string name, int paramCount) : LumoCommand(name, paramCount)
{
    /// <summary>
    /// The checks run left to right, so text that fails to parse never reaches the manager.
    /// </summary>
    public override async Task<LumoCommandResult> RunCommand(string[] arguments) =>
        LumoCommandResult.Of(
            arguments is [var json]
            && Argument.Json(json, out ProduceAssetModel? model)
            && await LocalAssetManager.Instance.SetNewFilter(model));
}
