using Lumo.Character;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.App.Panel;

/// <summary>One list of whole sets of clothes.</summary>
public class PresetChangePanel : PresetPanel
{
    PresetChangeData? _choice;

    /// <summary>The user's own glasses, not those of the set that was tried last.</summary>
    AssetConfig? _onFace;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        _choice = data as PresetChangeData;
        _onFace = WornOnFace();
    }

    public override void OnBeforeEnter()
    {
        base.OnBeforeEnter();
        if (_choice != null) scrollPanel.InitData(_choice.ListName);
    }

    /// <summary>All accessories make way for those of the set, but what is on the face only for another one there.</summary>
    protected override Task<bool> PutOn(CharacterPreset set) => Pinch.PutOn(new()
    {
        unsetSingleUseAssets = set.unsetSingleUseAssets,
        singleUseAssets = set.singleUseAssets,

        // First, since the last one of a kind stays on.
        accessoriesAssets = [_onFace!, .. set.accessoriesAssets ?? []],
    });

    static AssetConfig? WornOnFace()
    {
        var worn = Avatar.OrNull()?.accessoriesAssets.OfType<CharacterAccessoryAssetInfo>()
            .FirstOrDefault(part => part.accessoryType == AccessoryType.FaceAccessory);
        return Avatar.OrNull()?.currentConfig?.FindAccessoryAssetConfigByName(worn.OrNull()?.CleanedName);
    }

    public class PresetChangeData
    {
        public string ListName = "";
    }
}
