using Lumo.App.Panel;

namespace Lumo.App.User;

/// <summary>The quality of drawing: a preset, or each setting by itself.</summary>
public class UserGraphicSettingPanel : BasePanel
{
    public Button exitButton, loadDefaultSettingButton;
    public Button presetSetting, resolutionSetting, shadowSetting, antiAliasingSetting, frameRateSetting;
    public Button textureQualitySetting;
    public Toggle hdrToggle;

    /// <summary>Lies over the single settings while a preset holds them.</summary>
    public SceneObject cover;

    readonly List<Setting> _settings = [];

    static GraphicSettingsManager Graphics => GraphicSettingsManager.Instance;

    public override void OnLoad(object? data)
    {
        Add(presetSetting, nameof(presetSetting), 4, Graphics.GetPreset, Graphics.SetPreset);
        Add(resolutionSetting, nameof(resolutionSetting), 4, Graphics.GetRenderScale, Graphics.SetRenderScale);
        Add(shadowSetting, nameof(shadowSetting), 4, Graphics.GetShadowLevel, Graphics.SetShadowLevel);
        Add(antiAliasingSetting, nameof(antiAliasingSetting), 2,
            Graphics.GetAntialiasingLevel, Graphics.SetAntialisingLevel);
        Add(frameRateSetting, nameof(frameRateSetting), 2,
            Graphics.GetRenderingFrameRateLevel, Graphics.SetRenderingFrameRate);
        Add(textureQualitySetting, nameof(textureQualitySetting), 3,
            Graphics.GetTextureQualityLevel, Graphics.SetTextureQuality);
        exitButton.Clicked.Add(Close);
        loadDefaultSettingButton.Clicked.Add(RestoreDefaults);
        hdrToggle.Changed.Add(on => Graphics.SetHDR(on ? 1 : 0));
        RefreshSettings();
    }

    public void RefreshSettings()
    {
        cover.Active = Graphics.GetPreset() != GraphicSettingsManager.CustomPreset;
        foreach (var (value, choices, read) in _settings) value.Text = choices.ElementAtOrDefault(read()) ?? "";
        hdrToggle.SetSilently(Graphics.GetHDR() == 1);
    }

    /// <param name="name">Begins the keys of its texts.</param>
    void Add(Button button, string name, int count, Func<int> read, Action<int> write)
    {
        var labels = new List<Label>();
        button.AllInChildren(labels, inactive: true);
        var keys = $"UserGraphicSettingPanel/InitPanel/{name}ChangePanelData";
        var choices = new string[count];
        for (var i = 0; i < count; i++)
            choices[i] = Locale.GetText($"{keys}/settingDisplayNames/List_string{(i == 0 ? "" : i)}");

        var setting = new Setting(labels[1], choices, read);
        _settings.Add(setting);
        button.Clicked.Add(() => Dialogs.ShowGraphicDialog(
            Locale.GetText($"{keys}/title"), choices, setting.Value.Text, chosen =>
            {
                if (chosen < 0 || chosen >= count) return;
                write(chosen);
                RefreshSettings();
            }));
    }

    async Task RestoreDefaults()
    {
        if (!await Dialogs.Ask(LocaleKey.UserGraphicSettingPanel_OnLoad_AddListener_ShowDialog2Buttons)) return;
        Graphics.SetDefaultPreset();
        RefreshSettings();
    }

    /// <param name="Value">Shows the present choice.</param>
    sealed record Setting(Label Value, string[] Choices, Func<int> Read);
}
