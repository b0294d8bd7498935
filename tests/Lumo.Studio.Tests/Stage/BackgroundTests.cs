using Lumo.App;
using Lumo.App.Command;
using Lumo.AssetBundles;
using Orvin.Framework.Localization;

namespace Lumo.Client.Tests;

public class BackgroundTests : StageTest
{
    // Any picture of the content host serves.
    const string First = "pat_clothes_03", Second = "pat_clothes_04";

    [Fact]
    public void A_picture_replaces_the_last_one_and_is_given_back()
    {
        var before = Held;
        Stage.ChangeDefaultLightMain();
        using (HoldDownload(First, () => Choose(First), out _))
        {
            Assert.Equal((AssetLoadStates.loading, First), (Stage.LoadState, Stage.CurrentBackGround!.assetAddress));
        }

        Assert.True(Finish(Choose(Second)));
        Assert.True(Finish(Choose(Second)));
        Assert.Equal([$"{Second} 1"], Held.Except(before));
        Assert.True(Stage.UiBackground.Running);
        Assert.False(SceneObject.Find("Podium") || SceneObject.Find("Pool"));
        Assert.False(RecordingSetup.Instance.stickerCanvasBackground.Running);

        Finish(Stage.ReturnDefault(true));
        Assert.Equal(before, Held);
        Assert.False(Stage.UiBackground.Running || Stage.CurrentBackGround != null);
        Assert.True(SceneObject.Find("Podium"));
    }

    [Fact]
    public void A_background_that_cannot_be_had_leaves_the_old_one()
    {
        CommandManager.Instance.Init();
        var line = $$"""asset_bg|{"assetAddress":"{{First}}"}|Silent""".Replace('|', '\t');
        Assert.Equal(1, Finish(CommandManager.Instance.CommandParser(line)).resultCode);
        using var refusal = Refuse(Second);
        Assert.False(Finish(Choose(Second)));

        Assert.Equal((AssetLoadStates.faild, First), (Stage.LoadState, Stage.CurrentBackGround!.assetAddress));
        Assert.True(Stage.UiBackground.Texture);
        Play($"wait text \"{Locale.GetText(LocaleKey.BackgroundChangeControl_SetNewScene_Toast)}\"");
    }

    [Fact]
    public void Of_several_maps_the_one_that_was_asked_for_last_is_fetched()
    {
        const string Last = "pat_clothes_05";
        List<(string, SceneDownloadResult)> ends = [];
        Stage.onEndDownloadScene += (map, result) => ends.Add((map, result));
        using (HoldDownload(First, () => Ask(First), out _))
        {
            Ask(Second);
            Ask(Last);
            Until(() => ends.Contains((Last, SceneDownloadResult.success)), 20);
        }

        Assert.Equal([(First, SceneDownloadResult.cancel), (Second, SceneDownloadResult.cancel)], ends[..2]);

        // Also when it is the one whose download is about to end.
        const string Other = "pat_clothes_06";
        using (HoldDownload(Other, () => Ask(Other), out _))
        {
            Ask("pat_clothes_07");
            Ask(Other);
        }

        Until(() => ends.Contains((Other, SceneDownloadResult.success)), 20);

        static Task<bool> Ask(string map)
        {
            Stage.DownloadScene(new() { AssetName = map });
            return Task.FromResult(true);
        }
    }

    [Fact]
    public void A_background_that_comes_too_late_is_given_back()
    {
        var before = Held;
        using (HoldDownload(First, () => Choose(First), out var given))
        {
            Finish(Stage.ReturnDefault(true));
            Assert.False(Finish(given));
        }

        Assert.Equal(before, Held);
        Assert.Null(Stage.CurrentBackGround);
        using (HoldDownload(First, () => Choose(First), out var given))
        {
            Assert.True(Finish(Choose(Second)));
            Assert.False(Finish(given));
        }

        Assert.True(Finish(Choose(First)));
        Assert.Equal([$"{First} 1"], Held.Except(before));
    }

    [Fact]
    public void A_shot_or_filter_that_comes_too_late_is_given_back()
    {
        const string Shot = "shot_push";
        var before = Held;
        using (HoldDownload(First, () => Controller.SetNewFilter(new() { assetAddress = First }), out var given))
        {
            Assert.True(Finish(Controller.SetNewFilter(new() { assetAddress = Second })));
            Assert.False(Finish(given));
        }

        Assert.Equal(Second, Controller.CurrentEffectFilter);
        Assert.Equal([$"{Second} 1"], Held.Except(before));
        Controller.ClearCameraFilter();
        using (HoldDownload(Shot, () => Controller.SetNewAction(Shot), out var given))
        {
            Controller.ClearCameraActions();
            Assert.False(Finish(given));
        }

        Assert.False(Controller.HasAnimation);
        Assert.Equal(before, Held);
    }

    [Fact]
    public void An_asset_that_is_no_scene_ends_on_the_default_stage()
    {
        var before = Held;
        Assert.False(Finish(Choose(First, type: 9)));
        ExpectLogged("cannot be loaded");
        Assert.True(SceneObject.Find("Podium"));
        Assert.False(RecordingSetup.Instance.stickerCanvasBackground.Running);
        Assert.Equal(before, Held);
    }

    [Fact]
    public void A_scene_comes_behind_the_mask_and_becomes_the_active_one()
    {
        var mask = RecordingSetup.Instance.stickerCanvasBackground;
        var change = Stage.SetScene(BackgroundChangeControl.DEFAULT_LIGHT, null);
        Until(() => mask.Running);
        Assert.True(mask.Texture && !change.IsCompleted);

        Assert.True(Finish(change));
        Assert.Equal((false, "DefaultLight"), (mask.Running, Scenes.Active.Name));
        Finish(Stage.ReturnDefault(true));
        Assert.Equal("Demo", Scenes.Active.Name);
    }

    [Fact]
    public void A_filter_takes_its_weight_and_is_given_back()
    {
        var lookup = SceneObject.Find("Fillter Volume")!.Get<PostVolume>()!.Profile!.Get<ColorLookup>()!;
        var before = Held;
        foreach (var (address, weight, amount) in new[] { (First, "0.4", 0.4f), (Second, "much", 1), ("", "1", 0) })
        {
            Assert.True(Finish(Controller.SetNewFilter(new() { assetAddress = address, weight = weight })));
            Assert.Equal((amount > 0, amount, address),
                (lookup.Active, lookup.Contribution, Controller.CurrentEffectFilter));
        }

        Assert.Equal(before, Held);
    }

    static Task<bool> Choose(string address, int type = 0) =>
        Stage.SetNewScene(new() { assetAddress = address, assetType = type }, AssetLoadMode.Silent);
}
