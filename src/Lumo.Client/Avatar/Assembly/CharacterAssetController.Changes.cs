using Lumo.App.Panel;
using Lumo.AssetBundles;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Character;

// What editors call to change parts and their properties. Each change goes into the current record too.
public partial class CharacterAssetController
{
    /// <summary>Puts on a part in its default look; none for an empty name.</summary>
    public async Task<ChangeOrAddAssetResult?> ChangeOrAddAsset(
        string? assetName, AssetLoadMode loadMode = AssetLoadMode.Normal) =>
        string.IsNullOrEmpty(assetName) ? null : await ChangeOrAddAsset(new AssetConfig(assetName), loadMode);

    /// <summary>
    /// Loads a part, puts it on and gives it the entries of <paramref name="assetCfg"/>, which it copies.
    /// </summary>
    public Task<ChangeOrAddAssetResult> ChangeOrAddAsset(
        AssetConfig? assetCfg, AssetLoadMode loadMode = AssetLoadMode.Normal)
    {
        if (assetCfg?.assetName is not { Length: > 0 } name) return Task.FromResult(new ChangeOrAddAssetResult());
        var wanted = assetCfg.DuplicateConfig();
        return loadMode == AssetLoadMode.Silent
            ? PutOn(wanted, loadMode)
            : Waiting([name], () => PutOn(wanted, loadMode));
    }

    /// <summary>
    /// Empties a slot, or takes off all accessories. The back hair is only hidden; body and head stay.
    /// </summary>
    public void RemoveSingleUseAsset(AssetTypeKey type)
    {
        switch (type)
        {
            case AssetTypeKey.unknown or AssetTypeKey.body or AssetTypeKey.head:
                break;
            case AssetTypeKey.accessories:
                foreach (var accessory in Enumerable.Reverse(accessoriesAssets).ToArray())
                {
                    EngineLog.Info("移除" + accessory.Name);
                    RemoveAccessoryAsset(accessory.Name);
                }

                break;
            case AssetTypeKey.hairBack:
                DisableHairBack();
                break;
            case var _ when singleUseAssets.TryGetValue(type, out var part):
                currentConfig?.singleUseAssets.Remove(type);
                TakeOff(part);
                break;
        }
    }

    public void RemoveAccessoryAsset(string? assetName)
    {
        var worn = accessoriesAssets.FindLast(part => SameName(part.CleanedName, assetName) || part.Name == assetName);
        if (worn && !RemoveAccessory(worn)) EngineLog.Warn("Cannot find accessory config: " + assetName);
    }

    /// <summary>Takes off the single-use part of that name, or else the accessory.</summary>
    public void RemoveAsset(string? assetName)
    {
        var worn = singleUseAssets.Values.FirstOrDefault(part => SameName(part.CleanedName, assetName));
        if (worn) RemoveSingleUseAsset(worn.assetTypeKey);
        else RemoveAccessoryAsset(assetName);
    }

    public void DisableHairBack()
    {
        if (!singleUseAssets.TryGetValue(AssetTypeKey.hairBack, out var hair)) return;
        Show(hair, false);
        currentConfig?.isDisableHairBack = true;
    }

    /// <returns>Whether the part took the value.</returns>
    public async Task<bool> ChangeAssetProperty(
        CharacterAssetInfoBase? assetInfo, string? key, string? value,
        AssetLoadMode assetLoadMode = AssetLoadMode.Normal)
    {
        if (!HasProperties(assetInfo) || !await assetInfo!.ApplyConfigEntry(new(key, value), assetLoadMode))
            return false;
        EntryOf(assetInfo)?.ChangeConfigEntry(key, value);
        return true;
    }

    /// <summary>
    /// Changes all properties of the part that have this id, one after another; false when it has none.
    /// </summary>
    /// <param name="assetInfoBase">A part that is worn.</param>
    /// <param name="pid">The id that the properties share.</param>
    /// <param name="value">Their new value text.</param>
    /// <param name="assetLoadMode">Not used: a texture that an editor picks always loads in the normal mode.</param>
    /// <param name="failOnError">Ends with false at the first property that refuses.</param>
    public async Task<bool> ChangeAssetPropertyById(
        CharacterAssetInfoBase? assetInfoBase, string? pid, string? value,
        AssetLoadMode assetLoadMode = AssetLoadMode.Normal, bool failOnError = false)
    {
        if (!assetInfoBase || string.IsNullOrEmpty(pid)) return false;
        if (assetInfoBase.FindConfigInfoEntriesById(pid) is not { } properties) return false;
        foreach (var property in properties)
        {
            if (!await ChangeAssetProperty(assetInfoBase, property.key, value) && failOnError) return false;
        }

        return true;
    }

    /// <summary>The recorded value, or else what the material holds.</summary>
    public string? GetAssetProperty(CharacterAssetInfoBase? assetInfo, string? key)
    {
        if (!HasProperties(assetInfo)) return null;
        return EntryOf(assetInfo!) is { } entry && entry.GetConfigEntryByKey(key) is >= 0 and var index
            ? entry.config[index].value
            : assetInfo!.GetConfigValueDirectByKey(key);
    }

    /// <summary>Records a slider's value. The body's sliders 11 to 13 are never recorded.</summary>
    public void ChangeBodyParameter(int index, float value)
    {
        if (IsEditableBodySlider(index)) RecordSlider(currentConfig?.bodyParameters, index, value);
    }

    public void ChangeHeadParameter(int index, float value) =>
        RecordSlider(currentConfig?.headParameters, index, value);

    static bool IsEditableBodySlider(int index) => index is not (11 or 12 or 13);

    static void RecordSlider(float[]? values, int index, float value)
    {
        if (index >= 0 && index < values?.Length) values[index] = value;
    }

    /// <summary>Starts the work behind the loading dialog, whose ring follows the downloads of these assets.</summary>
    static async Task<T> Waiting<T>(string[] assets, Func<Task<T>> work)
    {
        UIDialogManager.Instance.ShowLoadingDialog(assets.Length == 0 ? null : new() { assets = assets });
        try
        {
            return await work();
        }
        finally
        {
            UIDialogManager.Instance.CloseLoadingDialog();
        }
    }

    async Task<ChangeOrAddAssetResult> PutOn(AssetConfig wanted, AssetLoadMode mode)
    {
        var loaded = await Instantiate<CharacterAssetInfoBase>(wanted.assetName, mode, CancellationToken.None);
        if (loaded.asset.OrNull() is not { } part || Place(part) is not { } displaced)
        {
            EngineLog.Warn("Asset load failed: " + wanted.assetName);
            return new();
        }

        // Before its textures load: by then another change may have taken its place.
        Record(part, wanted);
        await part.ApplyConfig(wanted, AssetLoadMode.Normal, failOnError: false);
        if (part && part is CharacterClothesAssetInfo or CharacterHairAssetInfo) EnableAllCloth();
        return new() { newAssetInfo = part, destroyedAssetsName = [.. displaced] };
    }

    void Record(CharacterAssetInfoBase part, AssetConfig wanted)
    {
        if (currentConfig == null || part.assetTypeKey == AssetTypeKey.unknown) return;
        var entry = new AssetConfig(wanted.assetName, part.configInfo);
        MigrateConfig(entry, wanted);
        if (part.assetTypeKey == AssetTypeKey.accessories)
        {
            DropAccessoryEntry(wanted.assetName);
            currentConfig.accessoriesAssets.Add(entry);
            return;
        }

        currentConfig.singleUseAssets[part.assetTypeKey] = entry;
        if (part.assetTypeKey == AssetTypeKey.hairBack) currentConfig.isDisableHairBack = false;
    }

    /// <returns>Whether it had an entry.</returns>
    bool RemoveAccessory(CharacterAssetInfoBase accessory)
    {
        var recorded = DropAccessoryEntry(accessory.CleanedName);
        TakeOff(accessory);
        return recorded;
    }

    bool DropAccessoryEntry(string? assetName) =>
        currentConfig?.FindAccessoryAssetConfigByName(assetName) is { } entry
            && currentConfig.accessoriesAssets.Remove(entry);

    bool HasProperties(CharacterAssetInfoBase? part) =>
        currentConfig != null && part && part.assetTypeKey != AssetTypeKey.unknown;

    // Accessories go by name, not by position: one that failed to load has an entry but no part.
    AssetConfig? EntryOf(CharacterAssetInfoBase part) => !Parts.Contains(part) ? null : part.assetTypeKey switch
    {
        AssetTypeKey.body => currentConfig?.bodyAsset,
        AssetTypeKey.head => currentConfig?.headAsset,
        AssetTypeKey.accessories => currentConfig?.FindAccessoryAssetConfigByName(part.CleanedName),
        var type => currentConfig?.singleUseAssets.GetValueOrDefault(type),
    };
}
