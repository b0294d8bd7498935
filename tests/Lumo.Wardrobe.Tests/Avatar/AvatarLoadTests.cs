using Lumo.App.Panel;
using Lumo.AssetBundles;
using Lumo.Character;
using static Lumo.Character.CharacterAssetController;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Client.Tests;

public class AvatarLoadTests : WardrobeTest
{
    const string Hosted = "cf_top_tee_whale";

    readonly CharacterConfig _config = TestAvatars.Outfit();
    readonly CharacterAssetController _avatar;

    public AvatarLoadTests()
    {
        _avatar = Blank();
        _config.singleUseAssets[AssetTypeKey.clothesTop] = new(Hosted);
    }

    [Fact]
    public void Parts_come_one_by_one_with_progress_and_the_avatar_shows_only_when_whole()
    {
        _config.bodyAsset!.assetName = "p_cf_body_00";
        _config.bodyParameters = _config.bodyParameters[..44];
        List<float> progress = [];
        List<string> asked = [];
        AssetManager.Instance.onStartLoadAsset += name =>
        {
            if (name.Contains("json") || name == TestAvatars.Default) return;
            Assert.Equal((false, CharacterLoadStatus.Loading), (_avatar.Object.Active, _avatar.loadStatus));
            Assert.All(asked, earlier => Assert.Equal(-1, AssetManager.Instance.GetAssetLoadProgress(earlier)));
            asked.Add(name);
            progress.Add(_avatar.loadProgress);
        };

        Assert.True(Finish(Load()));

        Assert.Equal(Enumerable.Range(0, asked.Count).Select(done => done / (asked.Count + 1f)), progress);
        Assert.Equal((true, true, 1), (_avatar.Object.Active, _avatar.GetFinishLoad(), _avatar.loadProgress));
        Assert.Single(Seen, request => request.Path == PathOf(Hosted) && request.Method == "GET");
        Assert.Same(_config, _avatar.currentConfig);
        Assert.Equal(("CfOrvinBodyNew", 59), (_config.bodyAsset.assetName, _config.bodyParameters.Length));
        Assert.Equal(_avatar.headAssetInfo!.configInfo.Count, _config.headAsset!.config.Count);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_load_that_is_cancelled_or_loses_its_avatar_leaves_nothing_behind(bool destroy)
    {
        using var stop = new CancellationTokenSource();
        var hold = HoldDownload(Hosted, () => Load(stop: stop.Token), out var load);
        Assert.NotEmpty(Held);
        if (destroy) EngineObject.DestroyNow(_avatar.Object);
        else stop.Cancel();
        hold.Dispose();

        Assert.False(Finish(load));
        Frames();
        Assert.Empty(Held);
        Assert.False(_avatar.Alive || SceneObject.First<CharacterAssetInfoBase>(inactive: true));
    }

    [Fact]
    public void A_download_is_tried_again_by_itself_and_then_at_the_users_wish()
    {
        var outage = Refuse(Hosted);
        var load = _avatar.LoadCharacterConfig(_config, AssetLoadMode.Normal, failOnAssetError: true,
            loadToken: CancellationToken.None);
        Until(() => UIErrorManager.Instance.downloadErrorDialogCreated);
        Assert.Equal(2, Requests(PathOf(Hosted)));
        outage.Dispose();
        UIDialogManager.Instance.DialogResult(SceneObject.First<StandardDialog>()!, 0);

        Assert.True(Finish(load));
        Assert.Equal(Hosted, NameIn(_avatar, AssetTypeKey.clothesTop));
    }

    [Theory]
    [InlineData("top", "Asset load failed: nothing")]
    [InlineData("head", "Fatal Error: Cannot load head asset")]
    [InlineData("pattern", "texture not found")]
    [InlineData("shoes as body", "Fatal Error: Cannot load body asset cf_shoes_sneakers")]
    public void A_strict_load_fails_on_anything_missing_and_gives_everything_back(string missing, string message)
    {
        var top = _config.singleUseAssets[AssetTypeKey.clothesTop];
        if (missing == "top") top.assetName = "nothing";
        else if (missing == "head") _config.headAsset = null;
        else if (missing == "pattern") top.ChangeConfigEntry("Object_Clothes/MatClothes/_Pattern1", "nothing");
        else _config.bodyAsset!.assetName = "cf_shoes_sneakers";

        Assert.False(
            Finish(_avatar.LoadCharacter(_config, AssetLoadMode.Silent, true, loadToken: CancellationToken.None)));

        ExpectLogged(message);
        Assert.Equal((CharacterLoadStatus.Failed, 0, 0),
            (_avatar.loadStatus, _avatar.loadProgress, _avatar.Node.Count));
        Assert.Null(_avatar.currentConfig);
        Assert.Empty(Held);
    }

    [Fact]
    public void A_lenient_load_dresses_in_the_default_part_and_keeps_the_records_of_what_is_missing()
    {
        _config.singleUseAssets[AssetTypeKey.clothesTop].assetName = "nothing";
        _config.accessoriesAssets = [new("no_hat"), new("cn_acc_face_glasses")];

        Assert.True(Finish(Load(strict: false)));

        Assert.Equal(TestAvatars.Outfit().singleUseAssets[AssetTypeKey.clothesTop].assetName,
            NameIn(_avatar, AssetTypeKey.clothesTop));
        Assert.Equal("nothing", _config.singleUseAssets[AssetTypeKey.clothesTop].assetName);
        Assert.True(_avatar.loadProgress < 1);
        Set(_avatar, _avatar.accessoriesAssets.Single(), "clothes_color1", "FF0000FF");
        Assert.Empty(_config.accessoriesAssets[0].config);
        Assert.Contains(_config.accessoriesAssets[1].config, entry => entry.value == "FF0000FF");
    }

    [Fact]
    public void A_record_without_parts_leaves_the_avatar_and_a_newer_load_takes_over_from_an_older_one()
    {
        var hold = HoldDownload(Hosted, () => Load(), out var older);
        var man = TestAvatars.Outfit(TestAvatars.Starters[^1]);
        Assert.True(Finish(_avatar.LoadCharacter(man, AssetLoadMode.Silent, loadToken: CancellationToken.None)));
        var held = Held;
        hold.Dispose();
        Assert.False(Finish(older));
        Assert.False(Finish(_avatar.LoadCharacter(new(), loadToken: CancellationToken.None)));

        Assert.Equal(held, Held);
        Assert.True(_avatar.GetFinishLoad() && _avatar.currentConfig == man);
    }

    [Fact]
    public void Reloading_returns_to_the_snapshot_without_editing_it()
    {
        _config.isDisableHairBack = true;
        Finish(Load());
        _avatar.SaveToLastConfig();
        var (look, held, snapshot) = (Look(_avatar), Held, JsonText.Write(_avatar.lastConfig));
        Wear(_avatar, "cf_dress_summer");

        _avatar.ReloadConfig();
        Until(_avatar.GetFinishLoad);

        Assert.Equal(look, Look(_avatar));
        Assert.Equal(held, Held);
        Assert.True(_avatar.animator!.Rig == _avatar.bodyAssetInfo!.defaultAvatar);
        Wear(_avatar, "cf_dress_summer");
        Assert.Equal(snapshot, JsonText.Write(_avatar.lastConfig));
    }

    [Fact]
    public void Visitors_who_left_take_their_clothes_with_them()
    {
        var outfits = Directory.GetFiles(Path.Combine(ContentFolders.Source, "avatar", "outfits"), "resident_*.json")
            .Order().Select(Path.GetFileNameWithoutExtension).ToArray();
        Visit(outfits[..4]);
        var (held, memory) = (Held, Memory());

        Visit(outfits[4..20]);

        Assert.Equal(held, Held);
        // One outfit takes some ten megabytes; pools and caches may grow a little.
        Until(() => Memory() - memory < 24 << 20);

        static void Visit(string?[] outfits)
        {
            foreach (var outfit in outfits)
            {
                Put(TestAvatars.Outfit(outfit!), userId: 2);
                Avatars.DestroyPlayer(2);

                // Two, so that a fixed step is among them: only then do the colliders let go.
                Frames(2);
            }
        }

        static long Memory() => GC.GetTotalMemory(forceFullCollection: true);
    }

    [Fact]
    public void A_display_avatar_is_assembled_out_of_sight_and_put_back()
    {
        var loader = _avatar.Add<CharacterAssetConfigLoader>();
        loader.characterConfigAsset = Finish(AssetManager.Instance.LoadAssetAsync<TextAsset>(TestAvatars.Default,
            cancellationToken: CancellationToken.None)).asset;
        (loader.autoLoad, loader.Node.Position, loader.Node.LocalScale) = (true, new(1, 2, 3), new(2));
        Until(() => _avatar.loadStatus == CharacterLoadStatus.Loading);
        Assert.Equal((10000, Vector3.One), (loader.Node.Position.X, loader.Node.LocalScale));
        loader.LoadConfigAsync();
        ExpectLogged("will not load again");

        Until(() => !loader.IsLoading);
        Assert.Equal((true, new(1, 2, 3), new(2)),
            (_avatar.GetFinishLoad(), loader.Node.Position, loader.Node.LocalScale));
    }

    [Fact]
    public void The_developers_component_builds_an_avatar_from_names()
    {
        _avatar.Add<CharacterAssetControllerTest>().configSingleUseEntries =
        [
            new() { typeKey = AssetTypeKey.clothesTop, assetName = "cf_top_tee" },
            new() { typeKey = AssetTypeKey.clothesTop, assetName = Hosted },
            new() { assetName = "cf_bottom_skirt" },
            new() { typeKey = AssetTypeKey.accessories, assetName = "cn_acc_face_glasses" },
            null,
        ];
        Until(_avatar.GetFinishLoad);

        Assert.Equal(["CfOrvinBodyNew", "CfOrvinHeadNew", "cf_top_tee", "cn_acc_face_glasses"],
            _avatar.GetCharacterAssetList()!.Select(part => part.CleanedName));
        ExpectLogged("Duplicate Single Use Asset Type: clothesTop");
        var names = CharacterAssetDataManager.Instance;
        Assert.Equal("Tee", Finish(names.GetAssetData("CF_top_tee"))!.displayName);
        Assert.Null(Finish(names.GetAssetData("nothing")));
    }

    Task<bool> Load(bool strict = true, CancellationToken? stop = null) =>
        _avatar.LoadCharacterConfig(_config, AssetLoadMode.Silent, strict, loadToken: stop ?? CancellationToken.None);
}
