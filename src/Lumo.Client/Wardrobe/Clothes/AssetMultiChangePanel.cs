/*
 * Switches parts on and off in the list of worn names that the opening cell handed over. A chosen
 * row goes to Switch, which takes off a part that is in the list and otherwise leaves the loading
 * to PutOn. That list is changed in place, and only after a part has really been put on or
 * removed.
 */
using Lumo.AssetBundles;

namespace Lumo.App.Panel;

/// <summary>A list of parts that are put on and taken off one by one.</summary>
public class AssetMultiChangePanel : EditorPanel
{
    public StringPropertyScrollController scrollPanel;

    AssetMultiChangePanelData? _choice;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        _choice = data as AssetMultiChangePanelData;
        if (_choice == null) return;
        scrollPanel.ShowGenderIcon(true);
        scrollPanel.Chosen = asset => Switch(asset.assetName ?? "").Forget();
        scrollPanel.SetSelected(_choice.currentSelection);
        scrollPanel.SetData(_choice.assetList, isHaveEmpty: false, isHaveDisplayName: true);
    }

    public override void OnBeforeEnter()
    {
        base.OnBeforeEnter();
        if (_choice != null) scrollPanel.RefreshIfOutdated();
    }

    protected override void OnOtherGenderSwitched() => scrollPanel.Refresh();

    async Task Switch(string name)
    {
        var (avatar, worn) = (_choice!.characterAssetController, _choice.currentSelection);
        // Remove answers true only if the name was worn, so this one call decides between taking
        // off and putting on.
        if (worn.Remove(name)) avatar.RemoveAsset(name);
        else if (!await PutOn(name)) return;
        avatar.configChanged = true;
        scrollPanel.SetSelected(worn);
    }

    async Task<bool> PutOn(string name)
    {
        var worn = _choice!.currentSelection;
        // Marks the row before the part has loaded; the copy leaves the worn list untouched in
        // case loading fails.
        scrollPanel.SetSelected([.. worn, name]);
        var result = await _choice.characterAssetController.ChangeOrAddAsset(name);
        if (result == null || !result.newAssetInfo)
        {
            scrollPanel.SetSelected(worn);
            return false;
        }

        // Displaced names go first, then the new one joins: with a and b worn, a c that displaces
        // a leaves b and c.
        worn.RemoveAll(result.destroyedAssetsName!.Contains);
        worn.Add(name);
        _choice.callback?.Invoke(result.newAssetInfo!, result.destroyedAssetsName!);
        return true;
    }
}
