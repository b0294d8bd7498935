using Lumo.AssetBundles;
using static Lumo.LumoNetworkManager;

namespace Lumo.App.CreatePanel;

/// <summary>A piece of music for all players of a room. A tap plays it and chooses it.</summary>
public class MatchMusicCell : MusicCell
{
    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    public override void ShowMark()
    {
        base.ShowMark();
        useIcon.Alpha = 0;
        useIcon.BlocksPointers = useIcon.Interactable = false;
    }

    protected override async Task<bool> Apply(ProduceAssetModel model)
    {
        var json = JsonText.Write(model);
        Network.UpdateRoomProperty(json, room_music);
        var room = RoomManager.Instance;
        if (!room.IsFriends) return await ProduceAudioManager.Instance.PreviewMusic(model, AssetLoadMode.Normal);

        Network.ResetRoomProperty(room_music_state, room_music_state, false);
        return await room.SharedChoice.Ask(
            async_asset_music_change, async_asset_music, $"asset_music_use\t{json}\tSilent");
    }
}
