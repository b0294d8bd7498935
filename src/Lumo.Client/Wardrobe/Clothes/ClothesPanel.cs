/*
 * Ties the garment cells to what the avatar wears, and the remaining buttons to their own screens.
 * OnLoad collects the cells from the side panel once; BindCells then gives each its picture,
 * caption, asset type and server list. The table of garments, the cells and the pictures are
 * matched by position alone, so a change to the order of one needs the same change in the others.
 */
using Lumo.App.Config;
using static Lumo.CameraDirector;
using static Lumo.Character.CharacterAssetInfoBase;
using static Lumo.Character.CharacterAssetInfoBase.AssetTypeKey;

namespace Lumo.App.Panel;

/// <summary>What the avatar wears, and the ways to accessories, sets and saved outfits.</summary>
public class ClothesPanel : EditorPanel
{
    // One-pieces are tops: both cells show the same one.
    static readonly (AssetTypeKey Type, string List)[] Garments =
    [
        (clothesTop, "dress"), (clothesTop, "top"), (clothesBottom, "bottom"), (clothesSocks, "socks"),
        (clothesShoes, "shoes"),
    ];

    public Button AccessoryButton, suitButton, CustomizeSuitButton;

    /// <summary>For the cells of kinds that are not worn.</summary>
    public Texture[] femaleSprites = [], maleSprites = [];

    readonly List<AssetChangeButton> _cells = [];

    protected override CameraStatus? View => CameraStatus.Body;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        sidePanel.Object.AllInChildren(_cells);
        Opens(AccessoryButton, ScreenName.AccessoryPanel);
        Opens(suitButton, ScreenName.PresetChangePanel,
            () => new PresetChangePanel.PresetChangeData { ListName = "presetlist_suit" });
        Opens(CustomizeSuitButton, ScreenName.CustomizeSuitPanel);
    }

    protected override void BindCells()
    {
        // The body type picks both the pictures and the first caption key, from which the keys of
        // the later cells are reached by index.
        var (pictures, name) = Pinch.GetBodyType() == BodyType.HumanFemale
            ? (femaleSprites, LocaleKey.ClothesPanel_feMaleText)
            : (maleSprites, LocaleKey.ClothesPanel_maleText);
        // Zip stops at the shorter side, but pictures needs an entry for each pair. The third
        // cell, i = 2, takes pictures[2] and assetlist_clothes_bottom.
        foreach (var (i, (cell, (type, list))) in _cells.Zip(Garments).Index())
        {
            cell.emptyIcon = pictures[i];
            cell.SetButtonDisplay(Locale.GetText(Locale.KeyAt(name, i)), null);
            Pinch.RefreshLoadAsset(type, cell, "assetlist_clothes_" + list, haveNone: true, haveDisplayName: true);
        }
    }
}
