namespace Lumo.App.Command;

/// <summary>Model, load mode: changes the background of the stage. "null" leaves it.</summary>
public class ExchangeBackground(string name, int paramCount) : LumoCommand(name, paramCount)
{
    public override async Task<LumoCommandResult> RunCommand(string[] arguments) =>
        LumoCommandResult.Of(
            arguments is ["null", _]
            || arguments is [var json, var loadMode]
            && Argument.Json(json, out ProduceAssetModel? model)
            && Argument.LoadMode(loadMode, out var mode)
            && await BackgroundChangeControl.Instance.SetNewScene(model, mode));
}
