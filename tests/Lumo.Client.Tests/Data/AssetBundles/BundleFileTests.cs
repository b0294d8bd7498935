/*
 * Checks where the asset manager looks for a bundle, how it stamps the time of the last check into
 * a file's header, and when it takes a file as current. The bundles come from
 * BundleStreamTests.Write, which gives them version 7. The manifest and the last check time are
 * state of the shared AssetManager.Instance, while the stamp methods are static and answer codes,
 * 0 for success.
 */
using Lumo.AssetBundles;

namespace Lumo.Client.Tests;

public class BundleFileTests : EngineTest
{
    static AssetManager Manager => AssetManager.Instance;

    [Fact]
    public void A_packaged_copy_wins_over_a_downloaded_one()
    {
        const string File = "4f1141a0bfd042e456c96aac19e4f658";
        Assert.Equal("", Manager.SearchAssetBundleForPath("manifest"));

        // The answer joins a source and a place: fs with the full path of a download, bsa with the
        // bare file name of a packaged copy. Both spellings of the name lead to the same file.
        var downloaded = Folder.Write($"data/bundles/{File}", "");
        Assert.Equal($"fs|{downloaded}", Manager.SearchAssetBundleForPath("Manifest"));

        Folder.Write($"content/streaming/{File}", "");
        Assert.Equal($"bsa|{File}", Manager.SearchAssetBundleForPath("manifest"));
    }

    [Fact]
    public void The_announced_time_is_stamped_into_four_bytes_and_reads_back_equal()
    {
        var published = BundleStreamTests.Write([1, 2, 3]);
        File.WriteAllBytes(Folder["bundle"], published);
        Manager.SetLastCheckTime(1600000000999);

        Assert.Equal(0, AssetManager.WriteLastCheckTime(Folder["bundle"], Manager.lastCheckTime));

        var cached = File.ReadAllBytes(Folder["bundle"]);
        // Bytes 8 to 11 alone may change. The 999 milliseconds are dropped before stamping, as
        // rounding them would give 1081601.
        Assert.Equal([.. published[..8], .. BitConverter.GetBytes(1081600), .. published[12..]], cached);
        Assert.Equal(
            0, AssetManager.ReadVersionAndLastCheckTime(new MemoryStream(cached), out var version, out var stamp));
        Assert.Equal((7, Manager.lastCheckTime), (version, stamp));
    }

    /// <summary>
    /// A half goes to the even neighbour, so 2.5 gives 2 but 3.5 gives 4. Times before the start
    /// give 0, and 5e9 stops at 4294967295.
    /// </summary>
    [Theory]
    [InlineData(-86400, 0)]
    [InlineData(100, 100)]
    [InlineData(2.5, 2)]
    [InlineData(3.5, 4)]
    [InlineData(5e9, uint.MaxValue)]
    public void Stamps_are_rounded_and_clamped(double seconds, uint stamp) =>
        Assert.Equal(stamp, AssetManager.ConvertToRefTimeDelta(AssetManager.startRefTime.AddSeconds(seconds)));

    [Fact]
    public void Unfit_streams_answer_codes()
    {
        var closed = new MemoryStream();
        closed.Dispose();
        // Null gives -1, a stream that cannot be read or written -2, and one that ends before byte
        // 12, where the stamp ends, -9. The out values are set even then.
        Assert.Equal([-1, -2, -9], new[] { null, closed, new MemoryStream(new byte[10]) }.Select(stream =>
        {
            var code = AssetManager.ReadVersionAndLastCheckTime(stream, out var version, out var stamp);
            Assert.Equal((0, AssetManager.startRefTime), (version, stamp));
            return code;
        }));
        Assert.Equal(
            [-1, -2, -9], new[] { null, new MemoryStream(new byte[44], writable: false), new MemoryStream(new byte[9]) }
            .Select(stream => AssetManager.WriteLastCheckTime(stream, DateTime.UtcNow)));
    }

    /// <summary>
    /// The file holds version 7, so a manifest that says 8 makes it stale at location 1 but not at
    /// location 0. Names match in any case; an unlisted name or a missing file fails at either
    /// location.
    /// </summary>
    [Theory]
    [InlineData("Hat", 7, 1, true)]
    [InlineData("hat", 8, 1, false)]
    [InlineData("hat", 8, 0, true)]
    [InlineData("shoe", 7, 0, false)]
    public void Only_hosted_files_must_have_the_manifests_version(string asked, int version, int location, bool current)
    {
        Manager.manifest["hat"] = new() { assetName = "hat", version = version, location = location };
        File.WriteAllBytes(Folder["bundle"], BundleStreamTests.Write([]));

        Assert.Equal(current, Manager.CheckAssetVersionFromManifest(Folder["bundle"], asked));
        Assert.False(Manager.CheckAssetVersionFromManifest(Folder["missing"], asked));
    }
}
