/*
 * Tests AssetConfiguration in memory, without loading a bundle. One test follows CheckAssets as it
 * tidies and checks the preload and shared lists, the other follows AddToManifest as it merges two
 * records whose names differ only in case.
 */
using Lumo.AssetBundles;

namespace Lumo.Client.Tests;

public class AssetConfigurationTests : EngineTest
{
    [Fact]
    public void The_check_drops_empty_entries_and_stops_at_the_first_duplicate()
    {
        var config = new AssetConfiguration
        {
            preloadAssets = [Entry("Hair_01"), Entry("hair_01"), null],
            sharedAssets = [new(), Entry("hair_01")]
        };

        Assert.False(config.CheckAssets());
        ExpectLogged("Preload Assets has duplicate asset name: Hair_01");
        // The null has left the preload list (3 to 2), but the shared list still has its empty
        // entry, because the check ended at the duplicate before it got there.
        Assert.Equal((2, 2), (config.preloadAssets.Count, config.sharedAssets.Count));

        config.preloadAssets.RemoveAt(1);
        Assert.True(config.CheckAssets() && config.IsPreloadAsset("HAIR_01") && !config.IsContentAsset("hair_01"));
        Assert.Equal(("[\"Hair_01\"]", 1), (config.ExportPreloadAssetsConfigAsJson(), config.sharedAssets.Count));
        Assert.Same(config.preloadAssets[0]!.asset, config.GetAsset("ENTRY"));
    }

    [Fact]
    public void A_record_that_is_added_again_keeps_its_name_and_lowest_program_version()
    {
        var config = new AssetConfiguration();
        config.AddToManifest(new() { assetName = "Hat", version = 1, minAppVer = 5 });
        // Version, crc and location come from this record; the name stays Hat and minAppVer stays
        // min(5, 9) = 5.
        config.AddToManifest(new() { assetName = "hat", version = 2, minAppVer = 9, crc = 3, location = 1 });
        Assert.Equal(
            """[{"assetName":"Hat","version":2,"minAppVer":5,"crc":3,"location":1}]""", config.ExportManifestAsJson());
    }

    static AssetConfiguration.AssetEntry Entry(string assetName) =>
        new() { name = "entry", asset = new SceneObject(assetName) };
}
