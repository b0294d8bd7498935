/*
 * Tests who keeps a bundle loaded and when it goes. Loads and instances made through AssetManager
 * count as holders, and DestroyInstance gives one back; the bundle unloads with the last. The
 * tests pair loads with releases, use Frames to let destruction take effect, and end in
 * AssertNothingHeld where no holder should remain. Scene bundles, failed or cancelled loads and
 * preloaded assets are the special cases.
 */
using Lumo.AssetBundles;

namespace Lumo.Client.Tests;

public class AssetReferenceTests : AssetTest
{
    [Fact]
    public void Loads_of_one_name_share_one_download_and_the_last_release_unloads()
    {
        Host(Text("Hat"), 1, Text("lining"));
        List<string> events = [];
        // This listener is added first, so the events recorded below show that its exception stops
        // neither the later listeners nor the load.
        Manager.onStartLoadAsset += _ => throw new InvalidOperationException("a faulty listener");
        Manager.onStartLoadAsset += name => events.Add($"start {name}");
        Manager.onFinishLoadAsset += (name, success) => events.Add($"{success} {name}");

        var loads = Finish(Task.WhenAll(Begin("hat"), Begin("HAT")));

        ExpectLogged("a faulty listener");
        // The events carry the name as each caller spelled it, although both loads share one
        // bundle.
        Assert.Equal(["start hat", "start HAT", "True hat", "True HAT"], events);
        Assert.Equal("GET HEAD", Requests());
        Assert.Same(loads[0].asset, loads[1].asset);
        var image = Manager.TryGetLoadedAssetBundleInfo("Hat")!;
        var assets = image.allAssets.ToList();
        // The two assets are Hat and lining. The stream is null because a bundle without scenes
        // need not stay open once its assets are read.
        Assert.Equal((2, 1, null), (assets.Count, image.version, image.stream));

        Manager.DestroyInstance(loads[0].asset);
        // One load still holds the bundle, so a direct request to unload it is refused.
        Assert.False(Manager.TryUnloadAssetBundle(image));
        Assert.All(assets, asset => Assert.True(asset.Alive));
        Manager.DestroyInstance(loads[1].asset);
        Assert.All(assets, asset => Assert.False(asset.Alive));
        AssertNothingHeld();
    }

    [Fact]
    public void Copies_and_holders_of_a_template_do_not_spoil_it_for_each_other()
    {
        Package(Template("lamp"));
        var parent = new SceneObject("room").Node;
        var (first, second) = (Load<SceneObject>("lamp").asset!, Load<SceneObject>("lamp").asset!);
        Manager.DestroyInstance(first);
        Frames();
        var copy = Finish(Manager.InstantiateAsync<Node>("lamp", parent, AssetLoadMode.Silent)).asset!;
        var other = Finish(Manager.InstantiateAsync<EngineObject>("lamp", null, AssetLoadMode.Silent)).asset!;
        Assert.Equal("room/lamp(Clone)/child", copy.Find("child")!.Object.Path);

        Manager.DestroyInstance(second);
        Manager.DestroyInstance(copy);
        Frames();
        // Both direct holders and one copy are gone, yet the bundle stays for the remaining copy;
        // releasing that one empties the tables.
        Assert.Equal((false, true, 1), (copy.Alive, other.Alive, Manager.loadedBundles.Count));
        Manager.DestroyInstance(other);
        AssertNothingHeld();
    }

    [Fact]
    public void A_bundle_of_scenes_stays_open_until_its_placeholder_is_given_back()
    {
        Host(new BundleEntry("park", AssetKind.Scene, ".xml", "<Scene><Box Name=\"pond\"/></Scene>"u8.ToArray()));
        Assert.Equal(AssetCode.WrongType, Load<TextAsset>("park").code);
        AssertNothingHeld();

        var placeholder = Load<EngineObject>("park").asset!;
        // Taken while the bundle is loaded, because the stream must be inspected after the bundle
        // has left the manager.
        var file = Manager.TryGetLoadedAssetBundleInfo("park")!.stream!;
        var loading = Scenes.Load("park");
        Until(() => loading.Done);
        Assert.True(SceneObject.Find("pond") != null && placeholder.Alive);

        Manager.DestroyInstance(placeholder);
        Frames();
        Assert.False(file.CanRead || placeholder.Alive);
        AssertNothingHeld();
    }

    [Fact]
    public void What_cannot_be_handed_out_ends_with_its_code()
    {
        Package(Text("note"));
        Package(Template("lamp"));

        Assert.Equal(AssetCode.EmptyName, Load<TextAsset>(null).code);
        Assert.Equal(AssetCode.NotAnObject, Finish(Manager.InstantiateAsync<string>("note", null)).code);
        Assert.Equal(AssetCode.WrongType, Load<Texture>("note").code);
        AssertNothingHeld();
        // The template loads, but its boxes have no ListScroller. The hold taken on the way must
        // be dropped although the caller gets nothing to release.
        Assert.Equal(AssetCode.WrongType, Load<ListScroller>("lamp").code);
        AssertNothingHeld();
    }

    [Fact]
    public void A_load_cancelled_in_any_frame_leaves_nothing_behind()
    {
        Host(Text("hat"), 1, Text("a"), Text("b"), Text("c"));
        // Each round cancels one frame later than the last: at once, after one frame, after two,
        // and so on. The loop ends when the load finishes before its cancel, so each earlier stage
        // has been interrupted once.
        for (var frames = 0; ; frames++)
        {
            using var stop = new CancellationTokenSource();
            var load = Begin("hat", stop: stop.Token);
            var left = frames;
            Until(() => left-- == 0 || load.IsCompleted);
            stop.Cancel();
            if (Finish(load).code == AssetCode.Ok) break;
            Assert.Equal(AssetCode.Canceled, Finish(load).code);
            AssertNothingHeld();
        }
        Assert.Single(Cache);
    }

    [Fact]
    public void Preloaded_assets_outlive_every_release()
    {
        // Lamp and lamp name one bundle and the empty name is skipped, so four entries lead to two
        // loaded bundles.
        Package(Text(AssetManager.PreloadListName, """["Lamp", "note", "lamp", ""]"""));
        Package(Template("lamp"));
        Host(Text("note"));

        Manager.InitAssetManager();
        // A second start must not load the list again or add holders.
        Manager.InitAssetManager();
        Until(() => Manager.ready);
        Manager.DestroyInstance(Load<SceneObject>("LAMP").asset);
        Manager.DestroyInstance(Finish(Manager.InstantiateAsync<Node>("lamp", null, AssetLoadMode.Silent)).asset);
        Frames();

        // The one GET and HEAD come from the preload; both reads are served from memory, and their
        // releases do not unload the note.
        Assert.Equal(("text", "text", "GET HEAD"), (Read("note"), Read("note"), Requests()));
        Assert.Equal(["lamp", "note"], Manager.loadedBundles.Keys.Order());
        Assert.True(Manager.TryGetFromPreloadedAssets("Lamp") != null && Manager.supportSetLastModified);
    }

    /// <summary>
    /// Compares the loaded bundles, both reference tables and the load queue with zero, so a leaked
    /// holder shows as well as a leaked bundle.
    /// </summary>
    static void AssertNothingHeld() => Assert.Equal(
        (0, 0, 0, 0),
        (Manager.loadedBundles.Count, Manager.loadedBundlesReference.Count, Manager.loadedBundleRefernceTable.Count,
            Manager.loadQueue.Count));
}
