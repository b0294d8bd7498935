using Lumo.App.Data;
using Lumo.Character;

namespace Lumo.App.Produce;

/// <summary>The players whose avatars are in the room.</summary>
public class PlayerLoader
{
    Dictionary<long, LumoPlayer> _players = [];

    /// <summary>By user id.</summary>
    public IReadOnlyDictionary<long, LumoPlayer> Players => _players;

    /// <summary>An id that is there already keeps its player.</summary>
    public void RegisterPlayer(LumoPlayer player) => _players.TryAdd(player.playerId, player);

    public void UnRegisterPlayer(long userId) => _players.Remove(userId);

    public LumoPlayer? GetPlayer(long userId) => _players.GetValueOrDefault(userId);

    /// <summary>The own avatar stays and returns to its place; those of the others go.</summary>
    public async Task Clear()
    {
        var leaving = _players.Keys;
        _players = [];
        foreach (var id in leaving)
        {
            if (id == DataManager.Instance.userInfo?.id)
            {
                CharacterManager.Instance.ResetSelf();
                continue;
            }

            // An avatar cannot be taken apart while it is put together.
            await Wait.Until(() => !CharacterManager.Instance.IsLoading(id));
            CharacterManager.Instance.DestroyPlayer(id);
        }
    }
}
