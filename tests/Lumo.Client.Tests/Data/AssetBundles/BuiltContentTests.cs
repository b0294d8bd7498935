/*
 * Runs the manifest of the built content through AssetManager: start up, refresh the manifest,
 * then load each record and compare its place and version with what the record claims. Unlike the
 * tests on AssetTest it uses the real package.
 */
using Lumo.AssetBundles;

namespace Lumo.Client.Tests;

public class BuiltContentTests : ClientTest
{
    [Fact]
    public void Every_bundle_of_the_manifest_loads_from_where_it_is_said_to_lie()
    {
        var manager = AssetManager.Instance;
        _ = Server;
        manager.contentUrl = "https://assets.lumo.test/linux/";
        manager.InitAssetManager();
        Until(() => manager.ready);
        Assert.True(Finish(manager.RefreshAssetManifest()));
        Assert.Equal(0, Finish(manager.CheckAndRefreshManifest()));

        // Groups of 64 load together and are released before the next, which limits how much is
        // held at once.
        foreach (var records in manager.manifest.Values.Chunk(64))
        {
            var loads = Finish(
                Task.WhenAll(
                    records.Select(
                        record => manager.LoadAssetAsync<EngineObject>(record.assetName, AssetLoadMode.Silent))), 60);
            foreach (var (record, load) in records.Zip(loads))
            {
                var packaged =
                    manager.SearchAssetBundleForPath(record.assetName).StartsWith(AssetManager.PackagedPrefix);
                var version = manager.TryGetLoadedAssetBundleInfo(record.assetName)?.version;
                // Location 0 means packaged, and a packaged bundle must report version 0 instead
                // of the record's.
                Assert.Equal(
                    (record.assetName, 0, record.location == 0, packaged ? 0 : record.version),
                    (record.assetName, load.code, packaged, version));
                manager.DestroyInstance(load.asset);
            }
        }
        // With each load released, only the preloaded bundles may remain.
        Assert.Equal(manager.preloadedAssets.Keys.Order(), manager.loadedBundles.Keys.Order());
    }
}
