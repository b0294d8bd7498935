using Lumo.App.Command;
using Lumo.App.Data;

namespace Lumo.App.Produce;

/// <summary>Applies what the pickers offer, whatever kind it is.</summary>
public class ProduceAssetManager : Singleton<ProduceAssetManager>
{
    /// <returns>Whether it is there now.</returns>
    public async Task<bool> ParseProduceCell(ProduceAssetModel? parseData)
    {
        if (parseData == null) return false;
        var asset = JsonText.Write(parseData);
        var line = (AssetInfluenceType)parseData.assetType switch
        {
            AssetInfluenceType.Background or AssetInfluenceType.BackgroundScene => $"asset_bg\t{asset}\tNormal",
            AssetInfluenceType.Actions => ShareAction(asset, parseData.is_loop),
            AssetInfluenceType.Camera => $"asset_camera\t{asset}",
            AssetInfluenceType.EffectParticle => $"asset_particle\t{asset}",
            AssetInfluenceType.EffectFilter => $"asset_filter\t{asset}",
            AssetInfluenceType.EffectFont or AssetInfluenceType.EffectImage => $"asset_sticker\t{asset}",
            AssetInfluenceType.Music or AssetInfluenceType.MusicLocal => $"asset_music_change\t{asset}",
            _ => ""
        };
        return line != "" && (await CommandManager.Instance.CommandParser(line)).resultCode >= 0;
    }

    /// <summary>Tells the others in the room, and answers the line for this program.</summary>
    static string ShareAction(string asset, bool loops)
    {
        var me = DataManager.Instance.userInfo?.id;
        var (action, once) = ($"asset_action\t{me}\t{asset}", $"actionLoop_state\t{me}\t{!loops}");
        if (!LumoNetworkManager.Instance.InServiceRoom) return action;

        LumoNetworkManager.Instance.UpdatePlayerProperties("async_player_asset_action", action);
        LumoNetworkManager.Instance.UpdatePlayerProperties("async_player_actionLoop_state", once);
        LumoNetworkManager.Instance.AsyncCommand(once, "", ReceiverGroup.Others);
        LumoNetworkManager.Instance.AsyncCommand(action, "", ReceiverGroup.Others);
        return action;
    }
}
