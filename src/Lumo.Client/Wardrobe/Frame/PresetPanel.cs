using Lumo.AssetBundles;
using Lumo.Character;

namespace Lumo.App.Panel;

/// <summary>An editor that offers ready-made looks and puts the one that is tapped on the avatar.</summary>
public abstract class PresetPanel : EditorPanel
{
    const float ToastSeconds = 3;

    public PresetScrollController scrollPanel;

    /// <summary>The one that the list marks.</summary>
    string? _worn;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        scrollPanel.Chosen = preset => Wear(preset.assetName).Forget();
    }

    protected override void OnOtherGenderSwitched() => scrollPanel.Refresh();

    /// <returns>False, and nothing has changed, when a part of it cannot be had.</returns>
    protected virtual Task<bool> PutOn(CharacterPreset preset) => Pinch.PutOn(preset);

    /// <summary>Also after one that could not be loaded.</summary>
    protected virtual void OnPresetWorn()
    {
    }

    async Task Wear(string? presetName)
    {
        if (!Avatar || string.IsNullOrEmpty(presetName)) return;
        var isWorn = await Dialogs.WhileLoading(PutOn(presetName));
        if (!isWorn) Dialogs.Toast(LumoNetError.ConnectionUnstable, ToastSeconds);
        if (!this) return;
        if (isWorn) _worn = presetName;
        else scrollPanel.SetSelected(_worn == null ? [] : [_worn]);
        OnPresetWorn();
    }

    async Task<bool> PutOn(string presetName)
    {
        var assets = AssetManager.Instance;
        var preset = (await assets.LoadAssetAsync<CharacterPreset>(presetName, AssetLoadMode.Silent)).asset;
        if (!preset)
        {
            DebugTool.D("preset为Null" + presetName);
            return false;
        }

        try
        {
            return await PutOn(preset);
        }
        finally
        {
            assets.DestroyInstance(preset);
        }
    }
}
