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

    static bool Turn(long userId, CharacherSelfieInfo pose)
    {
        var avatar = CharacterManager.Instance.GetController(userId);
        avatar.OrNull()?.movementController.OrNull()?.UpdateSelfieActions(pose);
        return avatar;
    }
}
