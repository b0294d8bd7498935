/*
 * Turns levels for HDR, render scale, shadows, antialiasing, frame rate and textures into engine
 * settings and stores each level under its own preference key. Init runs ApplyGraphicSettings,
 * which takes the stored preset or one derived from memory; SetPreset then calls the setter of
 * each entry in _presetSettings, the table that ties key, setter and levels together. With the
 * custom preset the same setters receive the stored levels instead. Several getters read the level
 * back from the engine's state and use the stored number when that state matches no level.
 */
namespace Lumo;

/// <summary>
/// The quality of drawing: one of three presets, at first chosen by the memory of the machine, or six levels of the
/// user's own. Every change acts at once and is kept.
/// </summary>
public class GraphicSettingsManager : Singleton<GraphicSettingsManager>
{
    public const string GS_HDR = "gs_hdr", GS_RENDERSCALE = "gs_renderscale", GS_SHADOW = "gs_shadow", GS_AA = "gs_aa";
    public const string GS_FRAMERATE = "gs_framerate", GS_TEXTUREQUALITY = "gs_texturequality";

    /// <summary>The preset that leaves every level to the user.</summary>
    public const int CustomPreset = 3;

    const string PresetKey = "gs_preset";
    const int LowPresetUpToMb = 4096, MediumPresetUpToMb = 6144;
    const int RestingFramerate = 30, NearShadows = 10, WorldShadows = 50;

    static readonly float[] RenderScales = [0.4f, 0.57f, 0.8f, 1];
    /// <summary>
    /// Levels 0 and 1 share 512, so the map size cannot tell them apart; a shadow distance of 0
    /// marks level 0.
    /// </summary>
    static readonly int[] ShadowMaps = [512, 512, 1024, 2048];

    /// <summary>During start-up and transitions, and on screens without the stage.</summary>
    public int maxFramerate = 60;

    /// <summary>While the stage is seen.</summary>
    public int renderingFrameRate = RestingFramerate;

    public PostVolume? globalVolume;

    readonly Option[] _presetSettings;
    int _preset, _defaultPreset;

    /// <summary>
    /// Filled here because a field initializer cannot refer to instance methods. The position in
    /// each array is the preset's index, so an option needs three levels.
    /// </summary>
    public GraphicSettingsManager() => _presetSettings =
    [
        new(GS_HDR, SetHDR, [0, 1, 1]),
        new(GS_RENDERSCALE, SetRenderScale, [0, 1, 2]),
        new(GS_SHADOW, SetShadowLevel, [0, 1, 3]),
        new(GS_AA, SetAntialisingLevel, [0, 0, 1]),
        new(GS_FRAMERATE, SetRenderingFrameRate, [0, 0, 0]),
        new(GS_TEXTUREQUALITY, SetTextureQuality, [0, 1, 2])
    ];

    public void Init()
    {
        globalVolume = SceneObject.FindTag("GlobalVolume").OrNull()?.Get<PostVolume>();
        // Where the volume, its profile or the effect is absent, the assignment is skipped and the
        // levels are still applied.
        globalVolume.OrNull()?.Profile.OrNull()?.Get<AmbientOcclusion>()?.Active = false;
        ApplyGraphicSettings();
    }

    /// <summary>Applies what is stored, and the machine's own preset for whatever is not.</summary>
    public void ApplyGraphicSettings()
    {
        // Both limits are inclusive: 4096 gives preset 0, 6144 gives 1 and 8192 gives 2.
        _defaultPreset = Device.Facts.MemoryMb switch { <= LowPresetUpToMb => 0, <= MediumPresetUpToMb => 1, _ => 2 };
        _preset = Prefs.Int(PresetKey, _defaultPreset);
        if (_preset < CustomPreset)
        {
            // SetPreset also stores the preset, so from the next start the stored number decides
            // and no longer the memory, unless it is negative.
            SetPreset(_preset < 0 ? _defaultPreset : _preset);
            return;
        }

        foreach (var option in _presetSettings) option.Set(Prefs.Int(option.Key, option.Levels[_defaultPreset]));
    }

    public int GetPreset() => _preset;

    /// <param name="index">0 to 2, or <see cref="CustomPreset"/>; anything else is ignored.</param>
    public void SetPreset(int index)
    {
        if (index is < 0 or > CustomPreset) return;
        Prefs.Set(PresetKey, _preset = index);
        // The levels in force stay: choosing 3 after preset 2 starts from the levels of preset 2.
        // Presets 0 to 2 overwrite the stored level of each option.
        if (index == CustomPreset) return;
        foreach (var option in _presetSettings) option.Set(option.Levels[index]);
    }

    /// <summary>
    /// Needs ApplyGraphicSettings to have run; until then _defaultPreset is 0, whatever the memory.
    /// </summary>
    public void SetDefaultPreset() => SetPreset(_defaultPreset);

    public int GetHDR() => RenderQuality.Hdr ? 1 : 0;

    public void SetHDR(int level)
    {
        RenderQuality.Hdr = level == 1;
        Prefs.Set(GS_HDR, level);
    }

    /// <summary>
    /// The exact comparison of floats works because SetRenderScale assigns elements of this same
    /// array.
    /// </summary>
    public int GetRenderScale() =>
        Array.IndexOf(RenderScales, RenderQuality.RenderScale) is >= 0 and var level
            ? level
            : Prefs.Int(GS_RENDERSCALE, 1);

    public void SetRenderScale(int level)
    {
        RenderQuality.RenderScale = RenderScales[level is >= 0 and <= 3 ? level : 1];
        Prefs.Set(GS_RENDERSCALE, level);
    }

    public int GetShadowLevel()
    {
        if (RenderQuality.ShadowDistance == 0) return 0;
        // The last index is taken so that 512 reads as level 1; level 0 has already been answered
        // by the distance.
        return Array.LastIndexOf(ShadowMaps, RenderQuality.ShadowMap) is > 0 and var level
            ? level
            : Prefs.Int(GS_SHADOW, 1);
    }

    public void SetShadowLevel(int level)
    {
        var known = level is >= 0 and <= 3;
        // Levels 1 to 3 set the near reach, so a world reach of 50 has to be set again after a
        // change of level.
        if (known) RenderQuality.ShadowDistance = level == 0 ? 0 : NearShadows;
        RenderQuality.ShadowMap = ShadowMaps[known ? level : 0];
        Prefs.Set(GS_SHADOW, level);
    }

    public int GetAntialiasingLevel() => RenderQuality.Samples is 1 or 2 ? RenderQuality.Samples - 1 : Prefs.Int(GS_AA);

    public void SetAntialisingLevel(int level)
    {
        if (level is 0 or 1) RenderQuality.Samples = level + 1;
        Prefs.Set(GS_AA, level);
    }

    public int GetRenderingFrameRate() => renderingFrameRate;

    /// <summary>
    /// Level 1 is recognised by comparing with the present maxFramerate; if that has changed since
    /// the level was set, the stored level answers.
    /// </summary>
    public int GetRenderingFrameRateLevel()
    {
        if (renderingFrameRate == RestingFramerate) return 0;
        return renderingFrameRate == maxFramerate ? 1 : Prefs.Int(GS_FRAMERATE, 1);
    }

    public void SetRenderingFrameRate(int level)
    {
        // Must be read before renderingFrameRate changes. With both at 30, level 1 raises both to
        // 60; if the clock runs at another rate, only the field changes and the clock is left
        // alone.
        var inUse = Clock.TargetFps == renderingFrameRate;
        if (level is 0 or 1) renderingFrameRate = level == 0 ? RestingFramerate : maxFramerate;
        if (inUse) Clock.TargetFps = renderingFrameRate;
        Prefs.Set(GS_FRAMERATE, level);
    }

    public int GetTextureQualityLevel() => RenderQuality.TextureLimit is 0 or 1 ? 2 - RenderQuality.TextureLimit : 0;

    public void SetTextureQuality(int level)
    {
        // The limit runs against the level: level 2 gives limit 0, level 0 gives limit 2.
        if (level is >= 0 and <= 2) RenderQuality.TextureLimit = 2 - level;
        Prefs.Set(GS_TEXTUREQUALITY, level);
    }

    /// <summary>Shadows reach further in a shared world, if there are any.</summary>
    public void SetWorldShadowSetting() => SetShadowReach(WorldShadows);

    public void RevertWorldShadowSetting() => SetShadowReach(NearShadows);

    /// <summary>Turns the depth texture off when the processor's name holds one of these words.</summary>
    public void ApplyBlacklistDevice(IEnumerable<string?> chips)
    {
        var name = Device.Facts.Processor;
        EngineLog.Info($"[GraphicsSettingsManager]CPU Name: {name}");
        // Blank words are skipped because an empty text is contained in every name and would match
        // every processor.
        var blocked = chips.Any(chip =>
            !string.IsNullOrWhiteSpace(chip) && name.Contains(chip.Trim(), StringComparison.OrdinalIgnoreCase));
        EngineLog.Info($"[GraphicsSettingsManager]Should Blacklist: {blocked}");
        if (blocked) RenderQuality.DepthTexture = false;
    }

    static void SetShadowReach(float distance)
    {
        // A distance of 0 means that shadows are off, and a change of world must not switch them
        // on.
        if (RenderQuality.ShadowDistance > 0) RenderQuality.ShadowDistance = distance;
    }

    /// <param name="Levels">Its level in each preset.</param>
    sealed record Option(string Key, Action<int> Set, int[] Levels);
}
