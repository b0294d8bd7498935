using Lumo.Character;

namespace Lumo.App.Command;

/// <summary>User id, pose: turns a room's player who takes a selfie.</summary>
public class CharacterSelfie(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments) =>
        LumoCommandResult.Of(
            arguments is [var user, var json]
            && Argument.Number(user, out long userId)
            && Argument.Json(json, out CharacherSelfieInfo? pose)
            && Turn(userId, pose));

    /// <returns>False for somebody whose avatar is still to come. For who has left nothing is to do.</returns>
    static bool Turn(long userId, CharacherSelfieInfo pose)
    {
        var avatar = CharacterManager.Instance.GetController(userId);
        avatar.OrNull()?.movementController.OrNull()?.UpdateSelfieActions(pose);
        return avatar || !CharacterManager.Instance.IsLoading(userId);
    }
}
