using Lumo.App;
using Lumo.App.Command;
using Lumo.App.Net;

namespace Lumo.Client.Tests;

public class EffectTests : StageTest
{
    const string Hearts = "fx_hearts", Hands = "fx_hands", Dream = "post_dream_filtereffect";

    const string Song = "https://assets.lumo.test/music/music_first_light.ogg";

    static ProduceEffectParticle Particle => LocalAssetManager.Instance.M_Particle;

    [Fact]
    public void Effects_stick_to_the_avatar_and_give_way_to_each_other()
    {
        var (avatar, before) = (PutOwn(), Held);
        Assert.True(Choose(Hearts));
        var hearts = Shown().Single();
        Assert.Same(avatar.Node, hearts.Node.Parent);
        Assert.True(Choose(Hearts));
        Assert.Same(hearts, Shown().Single());

        Assert.True(Choose(Hands));
        var bones = avatar.assetController!.bodyBoneMap;
        Assert.Equal([bones["Joint_L_Hand"], bones["Joint_R_Hand"]], Shown().Select(effect => effect.Node.Parent!));
        Assert.All(Shown(), effect => Assert.Equal(1, effect.Get<Particles>()!.SortOrder));

        // A look of the whole picture takes the place of particles, and the other way round.
        Assert.True(Finish(LocalAssetManager.Instance.SetNewFilter(new() { assetAddress = Dream })));
        Assert.Empty(Shown());
        Assert.Equal("", Particle.CurrendParticle);
        Assert.True(Choose(Hearts));
        Assert.Equal("", Controller.CurrentEffectFilter);

        Assert.False(Choose("fx_nothing"));
        AllowLogged("fx_nothing");
        Assert.Equal(Hearts, Particle.CurrendParticle);
        Assert.True(Choose(""));
        Assert.Empty(Shown());
        Assert.Equal(before, Held);
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(9, 5)]
    public void An_effect_has_between_one_and_five_copies(int asked, int shown)
    {
        var effect = new SceneObject("effect").Add<ParticlesControllerBase>();
        effect.m_CreateCount = asked;
        Assert.Equal(shown, ProduceEffectParticle.CopiesOf(effect).Count);
    }

    [Fact]
    public void The_choosers_reach_the_stage_by_commands()
    {
        PutOwn();
        CommandManager.Instance.Init();
        foreach (var (command, asset, done) in (ValueTuple<string, string, Func<bool>>[])
            [
                ("asset_particle", Hearts, () => Particle.CurrendParticle == Hearts),
                ("asset_filter", "lut_sepia", () => Controller.CurrentEffectFilter == "lut_sepia"),
                ("asset_camera", "shot_push", () => Controller.CurrentCameraAnim == "shot_push"),
                ("asset_sticker", "stk_star", () => SceneObject.First<StickerItem>()),
                ("asset_music_change", Song, () => ProduceAudioManager.Instance.TempMusic == Song),
                ("asset_music_use", Song, () => ProduceAudioManager.Instance.CoderMusicName == "sea"),
            ])
        {
            var type = command.Contains("music") ? 7 : 6;
            var model = new ProduceAssetModel { assetName = "sea", assetAddress = asset, assetType = type };
            var mode = command == "asset_music_use" ? "\tSilent" : "";
            var result = Finish(CommandManager.Instance.CommandParser($"{command}\t{JsonText.Write(model)}{mode}"));
            Assert.Equal((command, 1, true), (command, result.resultCode, done()));
        }

        // Whoever leads a room of strangers could else have everybody ask wherever they like, and keep what comes.
        Finish(ServerAddress.Init(ServerType.CN, Lumo.App.App.AppMode.Development));
        Assert.Equal(1, UseFromPlayer(Song));
        Assert.True(UseFromPlayer(Song.Replace("https://", $"http://{Server.Endpoints.Http}/@")) < 1);
        Assert.True(UseFromPlayer(Song + "?/music_neon_coast.ogg") < 1);

        Finish(CommandManager.Instance.CommandParser("produce_type\t{\"produceMode\":\"photo\"}"));
        Assert.Equal(ProduceMode.photo, ProduceStatusController.Instance.M_ProduceType.produceMode);
        Assert.Equal("", ProduceAudioManager.Instance.TempMusic);

        static int UseFromPlayer(string address)
        {
            var model = JsonText.Write(new ProduceAssetModel { assetAddress = address, assetType = 7 });
            var order = new LumoNetworkAsyncData { playerId = "0", data = $"asset_music_use\t{model}\tSilent" };
            return Finish(LumoNetworkManager.Instance.RunFromPlayer(order)).resultCode;
        }
    }

    static bool Choose(string asset)
    {
        var done = Finish(LocalAssetManager.Instance.SetNewEffect(new() { assetAddress = asset }));
        Frames(2);
        return done;
    }

    static List<ParticlesControllerBase> Shown()
    {
        List<ParticlesControllerBase> found = [];
        Avatars.GetController()!.AllInChildren(found);
        return found;
    }
}
