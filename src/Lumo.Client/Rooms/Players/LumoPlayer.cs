using Lumo.App.Data;

namespace Lumo.App.Produce;

/// <summary>Somebody whose avatar is in the room.</summary>
public class LumoPlayer(UserInformation user)
{
    public readonly long playerId = user.id;
    public readonly string? playerName = user.name, playerAvatar = user.avatar, playerIntroduce = user.intro;

    /// <summary>How the user follows them: 0 not, 1 does, 2 both ways; -1 not known.</summary>
    public int followState = -1;
}
