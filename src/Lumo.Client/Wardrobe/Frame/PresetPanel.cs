using Lumo.AssetBundles;
using Lumo.Character;

namespace Lumo.App.Panel;

/// <summary>An editor that offers ready-made looks and puts the one that is tapped on the avatar.</summary>
public abstract class PresetPanel : EditorPanel
{
    public PresetScrollController scrollPanel;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        scrollPanel.Chosen = preset => Wear(preset.assetName).Forget();
    }

    protected override void OnOtherGenderSwitched() => scrollPanel.Refresh();

    /// <summary>Also after one that could not be loaded.</summary>
    protected virtual void OnPresetWorn()
    {
    }

    async Task Wear(string? presetName)
    {
        if (!Avatar || string.IsNullOrEmpty(presetName)) return;
        await UIDialogManager.Instance.WhileLoading(Apply(presetName, Avatar));
        if (this) OnPresetWorn();
    }

    static async Task Apply(string presetName, CharacterAssetController avatar)
    {
        var assets = AssetManager.Instance;
        var preset = (await assets.LoadAssetAsync<CharacterPreset>(presetName, AssetLoadMode.Silent)).asset;
        if (!preset)
        {
            DebugTool.D("preset为Null" + presetName);
            return;
        }

        try
        {
            await avatar.ApplyPreset(preset);
        }
        finally
        {
            assets.DestroyInstance(preset);
        }
    }
}
