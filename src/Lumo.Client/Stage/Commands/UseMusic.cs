namespace Lumo.App.Command;

/// <summary>Model, load mode: chooses the music of the shoot. "null" leaves it.</summary>
public class UseMusic(string name, int paramCount) : LumoCommand(name, paramCount)
{
    public override async Task<LumoCommandResult> RunCommand(string[] arguments) =>
        LumoCommandResult.Of(
            arguments is ["null", _]
            || arguments is [var json, var loadMode]
            && Argument.Json(json, out ProduceAssetModel? model)
            && Argument.LoadMode(loadMode, out var mode)
            && await ProduceAudioManager.Instance.UseMusic(model, mode));
}
