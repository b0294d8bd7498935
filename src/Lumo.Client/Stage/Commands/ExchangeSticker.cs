namespace Lumo.App.Command;

/// <summary>Model: adds a sticker to the stage.</summary>
public class ExchangeSticker(string name, int paramCount) : LumoCommand(name, paramCount)
{
    public override async Task<LumoCommandResult> RunCommand(string[] arguments) =>
        LumoCommandResult.Of(
            arguments is [var json]
            && Argument.Json(json, out ProduceAssetModel? model)
            && await StickersControl.Instance.AddNewSticker(model));
}
