using Lumo.App.Config;
using Lumo.App.Data;
using Lumo.AssetBundles;
using Orvin.Foundation.Common;
using AssetConfig = Lumo.Character.CharacterAssetInfoBase.AssetConfig;

namespace Lumo.Character;

// Whole looks: presets, the way back to the saved avatar, and the record as text.
public partial class CharacterAssetController
{
    const string FemaleMaterial = "MatCf", MaleMaterial = "MatCm";

    /// <summary>A copy in whose keys the material is renamed, so that one preset serves both body types.</summary>
    public static AssetConfig? ChangePresetKeyMat(AssetConfig? config, string searchFor, string replaceTo)
    {
        var copy = config?.DuplicateConfig();
        foreach (var entry in EntriesOf(copy))
        {
            if (entry.key!.Split('/') is [var renderer, var material, var property, ..])
                entry.key = $"{renderer}/{material.Replace(searchFor, replaceTo)}/{property}";
        }

        return copy;
    }

    /// <summary>Ends at the first step that fails; what was applied by then stays.</summary>
    public async Task ApplyPreset(CharacterPreset? preset)
    {
        if (!preset || !HasShapes) return;
        var parts =
            (preset.singleUseAssets ?? []).Concat(preset.accessoriesAssets ?? []).Where(part => part != null).ToArray();
        try
        {
            await Waiting([.. parts.Select(part => part.assetName).OfType<string>()], () => ApplyPreset(preset, parts));
        }
        finally
        {
            configChanged = true;
        }
    }

    /// <summary>
    /// Returns to the avatar that the account has saved. Meanwhile it is hidden and reports progress.
    /// </summary>
    public async Task Undo()
    {
        if ((lastConfig = DataManager.Instance.GetCurrentCharacterConfig()) is not { } saved)
        {
            EngineLog.Warn("Cannot Undo, No lastConfig found");
            return;
        }

        if (Alive && currentConfig != null) await Waiting([], () => ReturnTo(saved));
    }

    public bool GetUndoing() => undoing;

    public void SaveToLastConfig()
    {
        lastConfig = currentConfig?.DuplicateConfig();
        configChanged = false;
    }

    public void SetConfigChanged(bool changed) => configChanged = changed;

    public bool GetConfigChanged() => configChanged;

    /// <summary>Empty while there is no avatar.</summary>
    public string GetCharacterConfigJson() => currentConfig == null ? "" : Utility.Json.ToJson(currentConfig);

    /// <summary>For developers: writes the current record into the data folder.</summary>
    public void SavePinchInformation()
    {
        if (currentConfig != null) SafeFile.Write(Path.Combine(Folders.Data, configFile), GetCharacterConfigJson());
    }

    static void SetSliders(CharacterCustomizeParameter[] sliders, IEnumerable<ShapeParameterPreset>? values)
    {
        foreach (var wanted in values ?? [])
        {
            if (wanted != null && sliders.ElementAtOrDefault(wanted.index) is { } slider)
                slider.value = Math.Min(Math.Max(wanted.value, slider.min), slider.max);
        }
    }

    async Task<bool> ApplyPreset(CharacterPreset preset, AssetConfig[] parts)
    {
        // All at hand, the parts change places within a frame, and nobody sees the avatar half dressed.
        using var held = new PartsInAdvance(parts, download: true);
        await held.AreThere;
        SetSliders(BodySliders, preset.bodyPreset?.Where(value => value != null && IsEditableBodySlider(value.index)));
        if (!await ApplyPresetEntries(bodyAssetInfo, preset.bodyConfig, failOnError: false)) return false;
        SetSliders(HeadSliders, preset.headPreset);
        if (!await ApplyPresetEntries(headAssetInfo, preset.headConfig, failOnError: true)) return false;

        foreach (var type in preset.unsetSingleUseAssets ?? [])
        {
            EngineLog.Info(type.ToString());
            RemoveSingleUseAsset(type);
        }

        foreach (var part in parts)
        {
            if ((await ChangeOrAddAsset(part)).newAssetInfo) continue;
            EngineLog.Warn("Apply preset error: cannot find asset: " + part.assetName);
            return false;
        }

        return true;
    }

    // Entry by entry, so that what shows is also what is recorded when one of them fails.
    async Task<bool> ApplyPresetEntries(CharacterAssetInfoBase? part, AssetConfig? entries, bool failOnError)
    {
        var own = bodyAssetInfo && bodyAssetInfo.bodyType == BodyType.HumanMale
            ? ChangePresetKeyMat(entries, FemaleMaterial, MaleMaterial)
            : ChangePresetKeyMat(entries, MaleMaterial, FemaleMaterial);
        foreach (var entry in EntriesOf(own))
        {
            if (!await ChangeAssetProperty(part, entry.key, entry.value) && (failOnError || !part)) return false;
        }

        return true;
    }

    async Task<bool> ReturnTo(CharacterConfig saved)
    {
        var job = new LoadJob(this, saved, AssetLoadMode.Local, false, TwoStages: false, CancellationToken.None);
        (undoing, configChanged, Object.Active) = (true, false, false);
        BeginProgress(saved);
        try
        {
            return await Restore(bodyAssetInfo!, saved.bodyAsset, job)
                && await Restore(headAssetInfo!, saved.headAsset, job)
                && await LoadShapes(job) && await RestoreParts(job);
        }
        finally
        {
            undoing = false;
            if (!job.IsVoid) (loadStatus, loadProgress, Object.Active) = (CharacterLoadStatus.Success, 1, true);
        }
    }

    // A saved record may name only what differs from the defaults; the other properties must go back too.
    async Task<bool> Restore(CharacterAssetInfoBase part, AssetConfig? saved, LoadJob job)
    {
        var whole = new AssetConfig(saved?.assetName, part.configInfo);
        MigrateConfig(whole, saved);
        if (!await Dress(part, whole, job)) return false;
        MigrateConfig(EntryOf(part), whole);
        CountStep();
        return true;
    }

    // The whole record returns first: a part that cannot be had now must not be missing from the next save.
    async Task<bool> RestoreParts(LoadJob job)
    {
        foreach (var part in Parts.Except([bodyAssetInfo!, headAssetInfo!]).Reverse().ToArray()) TakeOff(part);
        var (record, saved) = (currentConfig!, job.Config.DuplicateConfig());
        (record.singleUseAssets, record.accessoriesAssets, record.isDisableHairBack) =
            (saved.singleUseAssets, saved.accessoriesAssets, saved.isDisableHairBack);
        if (!await LoadParts(job with { Config = record })) return false;

        RefreshBodyShape();
        if (saved.isDisableHairBack) DisableHairBack();
        EnableAllCloth();
        return true;
    }
}
