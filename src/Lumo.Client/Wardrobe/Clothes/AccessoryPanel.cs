/*
 * Fills the accessory cells from what the avatar is wearing. BindCells works on a copy of the
 * accessory list, from which its local function Take removes each part it hands to a cell, so that
 * the remainder can go to the cell for others. Gloves and coat are loaded through Pinch by their
 * asset type instead. Without an avatar nothing is bound.
 */
using Lumo.Character;
using static Lumo.CameraDirector;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.App.Panel;

/// <summary>What the avatar wears besides its clothes.</summary>
public class AccessoryPanel : EditorPanel
{
    public AssetChangeButton hairAccessory, hat, necklace, gloves, coat;
    public TwoSideAssetChangeButton earRings, handAccessory, handhelds;
    public AssetMultiChangeButton others;

    protected override CameraStatus? View => CameraStatus.Body;

    protected override void BindCells()
    {
        if (!Avatar) return;
        // Must be a copy, since Take removes parts from it and the avatar's own list has to stay
        // whole.
        var more = Avatar.accessoriesAssets.ToList();
        hairAccessory.SetData(Take("hairaccessory", AccessoryType.HairAccessory));
        hat.SetData(Take("hat", AccessoryType.Hat));
        necklace.SetData(Take("necklace", AccessoryType.Necklace));
        earRings.SetData(
            Take("earrings", AccessoryType.EarRings), Take("earrings_right", AccessoryType.EarRings_Right));
        handAccessory.SetData(
            Take("handaccessory", AccessoryType.HandAccessory),
            Take("handaccessory_right", AccessoryType.HandAccessory_Right));
        handhelds.SetData(
            Take("handhelds", AccessoryType.Handhelds), Take("handhelds_right", AccessoryType.Handhelds_Right));

        // What has no cell of its own, be it glasses or a backpack.
        others.SetData(Avatar, "assetlist_accessory_other", more.ConvertAll(part => part.CleanedName));

        Pinch.RefreshLoadAsset(
            AssetTypeKey.clothesGloves, gloves, "assetlist_clothes_gloves", haveNone: true, haveDisplayName: true);
        Pinch.RefreshLoadAsset(
            AssetTypeKey.clothesCoat, coat, "assetlist_clothes_coat", haveNone: true, haveDisplayName: true);

        AssetChangePanelData Take(string list, AccessoryType type)
        {
            // The last match wins: of two parts with the type Hat, the later fills the hat cell
            // and the earlier stays in the copy, to be listed among the others.
            var worn = more.FindLast(part => part is CharacterAccessoryAssetInfo own && own.accessoryType == type);
            if (worn) more.Remove(worn!);
            return new()
            {
                characterAssetController = Avatar!, clothesType = "assetlist_accessory_" + list, assetInfo = worn,
                currentSelection = worn.OrNull()?.CleanedName ?? "", haveNoneSelection = true, haveDisplayname = true,
            };
        }
    }
}
