/*
 * Puts a chosen place to the room as its shared choice: without friends the base class applies it
 * directly, and among friends the room is asked, with the asset written as JSON.
 */
using static Lumo.LumoNetworkManager;

namespace Lumo.App.CreatePanel;

/// <summary>A place for all players of a room.</summary>
public class MatchBackgroundSmallCell : BackGroundCell
{
    protected override Task<bool> Apply(ProduceAssetModel model)
    {
        var (room, json) = (RoomManager.Instance, JsonText.Write(model));
        return room.SharedChoice.Offer(room_background, json, () => !room.IsFriends ? base.Apply(model)
            : room.SharedChoice.Ask(async_asset_background_change, async_asset_background, $"asset_bg\t{json}\tSilent"));
    }
}
