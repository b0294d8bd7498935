namespace Lumo.Client.Tests;

public class GraphicSettingsTests : EngineTest
{
    static GraphicSettingsManager Graphics => GraphicSettingsManager.Instance;

    static int[] Levels =>
    [
        Graphics.GetHDR(), Graphics.GetRenderScale(), Graphics.GetShadowLevel(), Graphics.GetAntialiasingLevel(),
        Graphics.GetRenderingFrameRateLevel(), Graphics.GetTextureQualityLevel()
    ];

    [Theory]
    [InlineData(4096, 0, false, 0.4f, 0, 512, 1, 2)]
    [InlineData(4097, 1, true, 0.57f, 10, 512, 1, 1)]
    [InlineData(6144, 1, true, 0.57f, 10, 512, 1, 1)]
    [InlineData(6145, 2, true, 0.8f, 10, 2048, 2, 0)]
    public void Memory_chooses_the_first_preset(
        int memory, int preset, bool hdr, float scale, float reach, int map, int samples, int limit)
    {
        Start(memory);
        Assert.Equal((preset, preset), (Graphics.GetPreset(), Prefs.Int("gs_preset", -1)));
        Assert.Equal((hdr, scale, reach), (RenderQuality.Hdr, RenderQuality.RenderScale, RenderQuality.ShadowDistance));
        Assert.Equal((map, samples, limit),
            (RenderQuality.ShadowMap, RenderQuality.Samples, RenderQuality.TextureLimit));
        Assert.Equal(60, Clock.TargetFps);
    }

    [Theory]
    [InlineData(-1, 2, 3)]
    [InlineData(0, 0, 0)]
    [InlineData(3, 3, 2)]
    [InlineData(7, 7, 2)]
    public void A_stored_level_counts_only_for_a_custom_preset_and_every_preset_can_be_left(int stored, int preset,
        int shadows)
    {
        Prefs.Set("gs_preset", stored);
        Prefs.Set("gs_shadow", 2);
        Start(8000);
        Assert.Equal((preset, shadows), (Graphics.GetPreset(), Graphics.GetShadowLevel()));
        Assert.Equal(stored == 0 ? 0 : 2, Graphics.GetRenderScale());

        Graphics.SetPreset(1);
        Graphics.SetPreset(4);
        Assert.Equal(1, Graphics.GetPreset());
        Assert.Equal([1, 1, 1, 0, 0, 1], Levels);
    }

    [Fact]
    public void Custom_levels_act_at_once_and_survive_a_restart()
    {
        Start(2000);
        Clock.TargetFps = Graphics.renderingFrameRate;
        Graphics.SetPreset(3);
        Assert.Equal([0, 0, 0, 0, 0, 0], Levels);
        Graphics.SetRenderScale(3);
        Graphics.SetRenderingFrameRate(1);
        Graphics.SetShadowLevel(2);
        Assert.Equal((1f, 60), (RenderQuality.RenderScale, Clock.TargetFps));

        Restart();
        Start(8000);
        Assert.Equal([0, 3, 2, 0, 1, 0], Levels);
        Graphics.SetRenderScale(5);
        Assert.Equal((1, 5), (Graphics.GetRenderScale(), Prefs.Int("gs_renderscale")));
    }

    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(2, 50, 10)]
    public void Shadows_reach_further_in_a_world_unless_they_are_off(int level, float inWorld, float after)
    {
        Graphics.SetShadowLevel(level);
        Graphics.SetWorldShadowSetting();
        Assert.Equal((inWorld, level), (RenderQuality.ShadowDistance, Graphics.GetShadowLevel()));
        Graphics.RevertWorldShadowSetting();
        Assert.Equal(after, RenderQuality.ShadowDistance);
    }

    [Theory]
    [InlineData("Acme Slow 710", " SLOW 7 ", true)]
    [InlineData("Acme Slow 710", "Fast", false)]
    [InlineData("Acme Slow 710", " ", false)]
    [InlineData("", "", false)]
    public void A_blocked_processor_loses_the_depth_texture(string processor, string entry, bool blocked)
    {
        Options.Device = new DeviceFacts { Processor = processor };
        RenderQuality.DepthTexture = true;
        Graphics.ApplyBlacklistDevice([null, entry]);
        Assert.Equal(!blocked, RenderQuality.DepthTexture);
    }

    void Start(int memory)
    {
        Options.Device = new DeviceFacts { MemoryMb = memory };
        Graphics.Init();
    }
}
