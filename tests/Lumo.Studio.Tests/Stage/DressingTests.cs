using Lumo.App;
using Lumo.AssetBundles;
using static Lumo.CameraDirector;

namespace Lumo.Client.Tests;

/// <summary>What the pickers offer, from its bundle into the picture.</summary>
public class DressingTests() : StageTest(graphics: true)
{
    const int Width = 400, Height = 600;

    [Fact]
    public void Each_kind_changes_the_picture_and_leaves_nothing_behind()
    {
        Lens.Enabled = false;
        PutOwn(TestAvatars.Starters[2]);
        Stage.ChangeDefaultLightRole();
        Advance(0.6);
        Lens.Enabled = true;
        CutTo(CameraStatus.Produce);
        Lens.Enabled = false;
        var (held, plain) = (Held, Corners("plain"));

        // Which of red, green and blue is the strongest in the upper left corner.
        (string, int, int)[] backgrounds = [("sky_dusk", 0, 0), ("stage_roof", 9, 2), ("sky_dusk", 0, 0)];
        foreach (var (asset, type, strongest) in backgrounds)
        {
            var choice = new ProduceAssetModel { assetAddress = asset, assetType = type };
            Assert.True(Finish(Stage.SetNewScene(choice, AssetLoadMode.Silent)));
            var corner = Corners(asset)[..3];
            Assert.Equal((asset, strongest, true), (asset, corner.IndexOf(corner.Max()), Apart(corner, plain) > 30));
            Assert.Equal(type == 0, (bool)SceneObject.Find("Podium"));
        }

        Finish(Stage.ReturnDefault(true));
        Stage.ChangeDefaultLightRole();
        Advance(0.6);
        foreach (var asset in (string[])["post_spotlight_filtereffect", "post_old_film_filtereffect", "lut_sepia"])
        {
            Assert.True(Finish(Controller.SetNewFilter(new() { assetAddress = asset, weight = "1" })));
            Assert.True(Apart(Corners(asset), plain) > 20, asset);
            Controller.ClearEffectFilter();
            Controller.ClearCameraFilter();
        }

        Assert.InRange(Apart(Corners("plain again"), plain), 0, 3);
        Assert.Equal(held, Held);
    }

    [Fact]
    public void Every_shot_effect_and_sticker_loads_with_its_parts()
    {
        Lens.Enabled = false;
        (string Table, string Prefix, Func<SceneObject, bool> IsWhole)[] kinds =
        [
            ("shots", "shot_", made => made.Get<CameraAnimationBase>()!.TimelineDirector!.Asset!.Tracks.Count == 1),
            ("effects", "fx_", made => made.InChildren<Particles>().OrNull() is { Playing: true } fx && fx.Picture),
            ("stickers", "stk_", made => made.InChildren<RichLabel>() || made.Get<RawImage>()!.Texture),
        ];
        foreach (var (table, prefix, isWhole) in kinds)
        {
            var lines = TextTable.ReadFile(Path.Combine(Repository.Root, "content", "stage", table + ".txt"));
            Assert.All(lines.Select(line => line[0]).Where(name => name.StartsWith(prefix)), name =>
            {
                var made = Make(name);
                Assert.True(isWhole(made), name);
                AssetManager.Instance.DestroyInstance(made);
            });
        }
    }

    [Fact]
    public void A_text_sticker_is_in_the_photo_with_its_outline()
    {
        Lens.Enabled = false;
        Make("stk_text_outline").Get<TextStickerItem>()!.Show("Sunny", "");
        var pixels = Finish(Controller.TakePhoto(PhotoType.Whole, save: false))!.texture!.Pixels!.Chunk(4);
        Assert.InRange(pixels.Count(pixel => pixel is [> 240, < 90, < 70, _]), 1000, 10_000);
    }

    [Fact]
    public void The_prompt_of_an_empty_text_is_in_no_photo()
    {
        Lens.Enabled = false;
        var before = Photo();
        Assert.True(Finish(StickersControl.Instance.AddNewSticker(new() { assetAddress = "stk_text_plain", assetType = 5 })));
        Frames(2);
        Assert.Equal(0, Apart(before, Photo()));

        static byte[] Photo() => Finish(Controller.TakePhoto(PhotoType.Whole, save: false))!.texture!.Pixels!;
    }

    static SceneObject Make(string asset) => Finish(AssetManager.Instance.InstantiateAsync<SceneObject>(
        asset, RecordingSetup.Instance.stickerCanvas.Node, AssetLoadMode.Silent)).asset!;

    static int Apart(byte[] one, byte[] other) => one.Zip(other, (a, b) => Math.Abs(a - b)).Max();

    /// <summary>The upper left and the lower right pixel of what the stage camera sees.</summary>
    static byte[] Corners(string name)
    {
        Frames(2);
        var target = Lens.Target = new RenderTexture(Width, Height, TextureForm.Color8);
        Lens.Render();
        Lens.Target = null;
        var picture = target.Read(0, 0, Width, Height);
        if (Environment.GetEnvironmentVariable("LUMO_PICTURES") is { } folder)
            File.WriteAllBytes(Path.Combine(folder, $"dressing-{name}.png"), picture.ToPng());
        return [.. picture.Pixels![^(Width * 4)..][..4], .. picture.Pixels[(Width * 4 - 4)..][..4]];
    }
}
