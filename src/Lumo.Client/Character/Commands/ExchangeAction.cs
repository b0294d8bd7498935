using Lumo.Character;

namespace Lumo.App.Command;

/// <summary>User id, model: starts an action on the avatar of a room's player.</summary>
public class ExchangeAction(string name, int paramCount) : LumoCommand(name, paramCount)
{
    public override async Task<LumoCommandResult> RunCommand(string[] arguments) =>
        LumoCommandResult.Of(
            arguments is [var user, var json]
            && Argument.Number(user, out long userId)
            && Argument.Json(json, out ProduceAssetModel? model)
            && CharacterManager.Instance.GetController(userId).OrNull() is { animationController: { } avatar }
            && await avatar.SetAnimation(model.assetAddress, silent: true));
}
