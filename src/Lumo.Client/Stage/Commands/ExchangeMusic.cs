/*
 * Parses one JSON argument and has ProduceAudioManager preview it, with the load mode fixed to
 * Normal instead of read from an argument.
 */
using Lumo.AssetBundles;

namespace Lumo.App.Command;

/// <summary>Model: plays a piece of music to try it.</summary>
public class ExchangeMusic(string name, int paramCount) : LumoCommand(name, paramCount)
{
    /// <summary>
    /// A second argument, such as a load mode, fails the pattern.
    /// </summary>
    public override async Task<LumoCommandResult> RunCommand(string[] arguments) =>
        LumoCommandResult.Of(
            arguments is [var json]
            && Argument.Json(json, out ProduceAssetModel? model)
            && await ProduceAudioManager.Instance.PreviewMusic(model, AssetLoadMode.Normal));
}
