using Lumo.App.Data;
using Lumo.Character;

namespace Lumo.App.Produce;

/// <summary>Hears who comes into the service's rooms of one type, and who leaves them.</summary>
public interface IRoomPlayers
{
    /// <summary>Also for those who were there before, the user included.</summary>
    void PlayerIn(UserInformation user, CharacterConfig body, NetworkCharacterData place);

    void PlayerOut(UserInformation user);
}
