using Lumo.Character;

namespace Lumo.App.Command;

/// <summary>User id, flag: whether that avatar's action plays only once.</summary>
public class ActionLoopState(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments) =>
        LumoCommandResult.Of(
            arguments is [var user, var flag]
            && Argument.Number(user, out long userId)
            && bool.TryParse(flag, out var once)
            && Set(userId, once));

    static bool Set(long userId, bool once)
    {
        var avatar = CharacterManager.Instance.GetController(userId);
        avatar.OrNull()?.animationController.OrNull()?.SetLoopState(once);
        return avatar;
    }
}
