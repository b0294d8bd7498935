/*
 * Reads an asset model from one JSON argument and lets LocalAssetManager's awaited answer decide
 * the result.
 */
namespace Lumo.App.Command;

/// <summary>Model: changes the particle effect.</summary>
public class ExchangeParticle(string name, int paramCount) : LumoCommand(name, paramCount)
{
    /// <summary>
    /// An exception from SetNewEffect is not turned into a result; it faults the returned task.
    /// </summary>
    public override async Task<LumoCommandResult> RunCommand(string[] arguments) =>
        LumoCommandResult.Of(
            arguments is [var json]
            && Argument.Json(json, out ProduceAssetModel? model)
            && await LocalAssetManager.Instance.SetNewEffect(model));
}
