/*
 * Offers a tapped piece to the room through SharedChoice, as JSON together with the step that
 * carries it out. That step previews the piece on this device, or, in a room of friends, resets
 * the music state and then asks the room.
 */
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
        // Must follow the base, which may just have shown the button.
        useIcon.Alpha = 0;
        useIcon.BlocksPointers = useIcon.Interactable = false;
    }

    protected override Task<bool> Apply(ProduceAssetModel model)
    {
        var (room, json) = (RoomManager.Instance, JsonText.Write(model));
        return room.SharedChoice.Offer(room_music, json, () =>
        {
            if (!room.IsFriends) return ProduceAudioManager.Instance.PreviewMusic(model, AssetLoadMode.Normal);
            Network.ResetRoomProperty(room_music_state, room_music_state, false);
            return room.SharedChoice.Ask(
                async_asset_music_change, async_asset_music, $"asset_music_use\t{json}\tSilent");
        });
    }
}
