/*
 * Holds the worn part and its list name, and opens the property panel for them on a click.
 * InitAssetProperty replaces both whenever another part is shown and decides whether the button
 * may be used at all.
 */
using Lumo.Character;
using Lumo.NativeServices;

namespace Lumo.App.Panel;

/// <summary>Opens the colours and patterns of the part that is worn. It sleeps for one that has none.</summary>
public class AssetPropertyCustomizeButton : EditorCell
{
    public Image icon;
    public RichLabel displayText;

    CharacterAssetInfoBase? _infoBase;
    string _assetList = "";

    protected override RectNode Picture => icon.Rect;

    protected override TextGraphic Caption => displayText;

    public void InitAssetProperty(CharacterAssetInfoBase? part, string listName)
    {
        (_infoBase, _assetList) = (part, listName);
        // The type test covers both kinds before the count is read, so a null part ends as false
        // without reaching configInfo.
        Allow(part is CharacterClothesAssetInfo or CharacterAccessoryAssetInfo && part.configInfo.Count > 0);
    }

    protected override void OnCreated() => Get<Button>()!.Clicked.Add(OnClick);

    void OnClick()
    {
        // Tested at the click too, so without a part nothing is logged or opened.
        if (!_infoBase) return;
        LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.PINCH_CHANGE_COUNT, "onclick_customization_" + _assetList, () => "");
        UIPanelManager.Instance.PushPanel(ScreenName.AssetPropertyCustomizePanel,
            new AssetPropertyCustomizePanel.AssetPropertyCustomizeData { assetInfo = _infoBase, assetList = _assetList });
    }
}
