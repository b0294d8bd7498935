/*
 * Keeps the choice that SetData received, reads the worn names from it for the icon, and pushes
 * that same object to the multi-choice panel on a click.
 */
using Lumo.Character;

namespace Lumo.App.Panel;

/// <summary>A cell for pieces of which any number can be worn.</summary>
public class AssetMultiChangeButton : AssetChangeButton
{
    AssetMultiChangePanelData? _choice;

    /// <summary>
    /// With nothing worn, or before SetData has run, this yields one empty name instead of an empty
    /// sequence.
    /// </summary>
    protected override IEnumerable<string> Worn => _choice?.currentSelection is { Count: > 0 } worn ? worn : [""];

    public void SetData(
        CharacterAssetController controller, string assetListName, List<string> currentValue,
        AssetMultiChangeCallback? callback = null)
    {
        _choice = new()
        {
            characterAssetController = controller, assetList = assetListName, currentSelection = currentValue,
            callback = callback,
        };
        RefreshIcon();
    }

    public override void OnClick()
    {
        if (_choice != null) UIPanelManager.Instance.PushPanel(ScreenName.AssetMultiChangePanel, _choice);
    }
}
