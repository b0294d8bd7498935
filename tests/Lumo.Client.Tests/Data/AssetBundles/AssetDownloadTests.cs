/*
 * Tests how AssetManager fetches, checks, caches and gives up bundles, against a host that the
 * test fills and disturbs. A test usually hosts a text under a version, loads it, and compares
 * both the text and the HTTP methods the load caused: GET is a download, HEAD a check of a copy
 * against the host. Requests() empties its record on each call, so the order of reads and
 * assertions matters. Tests that answer an error dialog call LoadDemo first and press its buttons
 * through Answer.
 */
using Lumo.App.Panel;
using Lumo.AssetBundles;
using Lumo.Server;

namespace Lumo.Client.Tests;

public class AssetDownloadTests : AssetTest
{
    const long Announced = 1_700_000_000_000;

    /// <summary>
    /// 100,000 random bytes become 200,000 hex characters. Being random, they cannot be compressed
    /// far below half that, so a transfer stays long enough to be cut or watched.
    /// </summary>
    static readonly string Long =
        Convert.ToHexString(System.Security.Cryptography.RandomNumberGenerator.GetBytes(100_000));

    static bool Asking => UIErrorManager.Instance.downloadErrorDialogCreated;

    [Fact]
    public void A_cached_file_is_checked_once_for_each_announced_time_and_replaced_when_stale()
    {
        Host(Text("hat", "red"));
        Assert.Equal(("red", "GET HEAD"), (Read("hat"), Requests()));
        // With a copy in the cache only the check is left. No check time has been announced yet,
        // so the load sends a HEAD again.
        Assert.Equal(("red", "HEAD"), (Read("hat"), Requests()));

        Manager.SetLastCheckTime(Announced);
        // The newly announced time calls for one more HEAD. After it the copy counts as checked
        // for that time, which is why version 2 goes unnoticed in the next load.
        Assert.Equal(("red", "HEAD"), (Read("hat"), Requests()));
        Host(Text("hat", "tan"), version: 2);
        Assert.Equal(("red", ""), (Read("hat"), Requests()));

        Manager.SetLastCheckTime(Announced + 1000);
        // A later time makes the copy due again: the HEAD shows that it is stale and the GET
        // replaces it. The load after this needs no request.
        Assert.Equal(("tan", "HEAD GET"), (Read("hat"), Requests()));
        Assert.Equal(("tan", ""), (Read("hat"), Requests()));

        Manager.SetEnableAlwaysCheck(true);
        // The version stays 2 and only the size differs, so the check has to compare more than
        // versions to see the change.
        Host(Text("hat", "of another size"), version: 2);
        Assert.Equal(("of another size", "HEAD GET"), (Read("hat"), Requests()));

        // A packaged bundle wins over both the cached and the hosted one, and is used without a
        // request even while checks are forced.
        Package(Text("hat", "packaged"));
        Assert.Equal(("packaged", 0, ""), (Read("hat"), Finish(Manager.CheckAsset("hat")), Requests()));
    }

    [Theory]
    [InlineData("cut", AssetCode.Download.NetworkError)]
    [InlineData("short", AssetCode.NotOpened)]
    [InlineData("old", AssetCode.Download.Incomplete)]
    [InlineData("404", 404)]
    public void A_spoilt_download_is_never_kept(string fault, int code)
    {
        Host(Text("hat", Long), version: 5);
        Manager.SetLastCheckTime(Announced);
        Server.Switches.Do("bundle", fault);

        // The load is silent, so the failure comes back as its code in place of the text; for the
        // 404 case that is the HTTP status itself.
        Assert.Equal($"{code}", Read("hat"));
        Assert.Empty(Cache);

        Server.Switches.Do("bundle", "off");
        // The same name loads once the fault is off, so a failed attempt does not block later
        // ones.
        Assert.Equal(Long, Read("hat"));
    }

    [Fact]
    public void Without_a_cache_bundles_serve_for_this_run()
    {
        Host(Text("hat"));
        Host(Text("scarf"));
        // The path is kept now because the manager moves to another folder once this one fails,
        // and the last assertion compares the two.
        var cache = Manager.searchPath[0];
        Directory.Delete(cache, recursive: true);
        // A plain file with the folder's name keeps the folder from being created again.
        File.WriteAllText(cache, "in the folder's place");

        Assert.Equal("text", Read("hat"));
        Assert.Equal("text", Read("scarf"));
        Assert.NotEqual(cache, Manager.searchPath[0]);
    }

    [Fact]
    public void When_nothing_takes_bundles_that_is_named_and_even_a_forced_load_can_be_left()
    {
        LoadDemo();
        Host(Text("hat"));
        Host(Text("scarf"));
        Block(Manager.searchPath[0]);
        Assert.Equal("text", Read("scarf"));
        // The load of scarf has moved the manager to a fallback folder, so searchPath[0] now names
        // that one. Blocking it as well leaves no place to store hat.
        Block(Manager.searchPath[0]);
        Assert.Equal($"{AssetCode.Download.NotStored}", Read("hat"));

        var load = Begin("hat", AssetLoadMode.Force);
        Play("wait text \"No room on this device\"\npicture no-room");
        Answer(1);
        Assert.Equal(AssetCode.Download.NotStored, Finish(load).code);

        // With the obstacle gone the folder can be made again, and the load succeeds without a
        // restart.
        File.Delete(Manager.searchPath[0]);
        Assert.Equal("text", Read("hat"));

        static void Block(string folder)
        {
            Directory.Delete(folder, recursive: true);
            File.WriteAllText(folder, "in the folder's place");
        }
    }

    [Theory]
    [InlineData(0)]
    [InlineData(8)]
    [InlineData(60)]
    public void A_cut_file_in_the_cache_heals(int length)
    {
        Host(Text("hat"));
        Read("hat");
        // OpenWrite keeps the content, and SetLength then cuts it to the given length. The handle
        // is closed before the next read, which has to replace the damaged copy from the host.
        using (var file = File.OpenWrite(Cache[0])) file.SetLength(length);
        Assert.Equal("text", Read("hat"));
    }

    [Fact]
    public void A_flipped_bit_in_the_cache_never_reaches_the_user()
    {
        AllowLogged("is damaged");
        AllowLogged("cannot be loaded");
        Host(Text("hat", Long[..400]));
        Manager.SetLastCheckTime(Announced);
        Read("hat");
        var file = File.ReadAllBytes(Cache[0]);
        // 61 shares no factor with 8, so the position within the byte changes at each step: bit 61
        // is byte 7, bit 5, and bit 122 is byte 15, bit 2. Eight steps cover the eight positions.
        for (var bit = 0; bit < 8 * file.Length; bit += 61)
        {
            file[bit / 8] ^= (byte)(1 << (bit % 8));
            File.WriteAllBytes(Cache[0], file);
            // Flipping the bit back restores the array, so each pass writes a file with exactly
            // one wrong bit.
            file[bit / 8] ^= (byte)(1 << (bit % 8));
            Assert.True(Read("hat") == Long[..400], $"Bit {bit}");
        }
    }

    [Fact]
    public void Progress_rises_and_a_cancelled_download_keeps_the_earlier_copy()
    {
        Host(Text("hat", "old"));
        Read("hat");
        Host(Text("hat", Long), version: 2);
        // The low rate spreads the download over many frames. Otherwise it could end before three
        // distinct progress values are seen and the cancel below would come too late.
        Server.Options.DownloadRate = 2000;
        List<float> progress = [];
        Manager.onLoadingAsset += (_, share) => progress.Add(share);
        using var stop = new CancellationTokenSource();

        var load = Begin("hat", stop: stop.Token);
        Until(() => progress.Distinct().Count() > 2);
        Assert.InRange(Manager.GetAssetLoadProgress("hat"), 0.0001f, 0.99f);
        stop.Cancel();

        // After the cancel no load of this name is running, and its progress reads -1.
        Assert.Equal((AssetCode.Canceled, -1f), (Finish(load).code, Manager.GetAssetLoadProgress("hat")));
        Assert.Equal(progress.Order(), progress);
        // The only file left is the copy of version 1; nothing of the unfinished version 2 stays
        // beside it.
        Assert.True(AssetManager.CheckAssetVersionManual(Assert.Single(Cache), 1));
    }

    [Fact]
    public void An_asset_tells_its_state_and_can_be_fetched_ahead()
    {
        int State() => Finish(Manager.CheckAsset("hat"));
        AssetDownloadResult Fetch(bool canceled = false) =>
            Finish(Manager.DownloadAsset("hat", new CancellationToken(canceled))).asset;

        Assert.Equal((AssetCode.State.NoCopy, AssetDownloadResult.failed), (State(), Fetch()));
        Host(Text("hat"));
        // The tuple is evaluated from left to right: the cancelled fetch comes first and stores
        // nothing, the second one downloads, and only then is the state asked.
        Assert.Equal(
            (AssetDownloadResult.canceled, AssetDownloadResult.success, AssetCode.Ok),
            (Fetch(canceled: true), Fetch(), State()));
        Host(Text("hat"), version: 2);
        Assert.Equal(AssetCode.State.NeedsDownload, State());

        Load<TextAsset>("hat");
        Assert.Equal(AssetCode.Ok, State());
        Host(Text("hat"), version: 3);
        // The asset of version 2 is still loaded here, yet the state is judged against the host
        // and reports version 3 as due.
        Assert.Equal(AssetCode.State.NeedsDownload, State());
        Fault(Outcome.Fail);
        Assert.Equal(AssetCode.State.CheckFailed, State());
    }

    [Fact]
    public void A_host_that_is_silent_or_answers_nonsense_ends_with_a_code()
    {
        Host(Text("hat"));
        using (Fault(Outcome.Hold)) Assert.Equal(
            AssetCode.Download.NetworkError, Finish(Manager.TryDownloadAsset("hat", null, CancellationToken.None, 1)));
        using (Fault(Outcome.Body, "<html>Sign in to this network to go on, please.</html>")) Assert.Equal(
            $"{AssetCode.Download.Incomplete}", Read("hat"));
        // Only HEAD is disturbed, so the download gets through and it is the check after it that
        // fails.
        using (Fault(Outcome.Body, method: "HEAD")) Assert.Equal($"{AssetCode.Check.BadReply}", Read("hat"));
        // Another name is needed here, since hat may have a cached copy by now; cap has none and
        // must be downloaded.
        Manager.contentUrl = "";
        Assert.Equal($"{AssetCode.Download.NoAddress}", Read("cap"));
    }

    [Fact]
    public void Loads_that_fail_together_share_one_dialog()
    {
        LoadDemo();
        Host(Text("hat"));
        Host(Text("cap"));
        Host(Template("lamp"));
        var outage = Fault(Outcome.Fail, "503");
        var hat = Begin("hat", AssetLoadMode.Normal);
        Until(() => Asking);
        // A load tries twice before it asks the user. The two loads begun next add two tries each,
        // hence the four GETs awaited below.
        Assert.Equal("GET GET", Requests());
        var cap = Begin("cap", AssetLoadMode.Normal);
        var lamp = Manager.InstantiateAsync<SceneObject>("lamp", null, AssetLoadMode.Force, CancellationToken.None);
        var tries = "";
        // Requests() returns only what is new, so the pieces are collected over the frames. The
        // spaces go because the split between frames can vary.
        Until(() => (tries += Requests().Replace(" ", "")) == "GETGETGETGET");
        Picture("download-error");
        Assert.True(
            SceneObject.First<StandardDialog>()!.Node.SiblingIndex
            > SceneObject.First<DialogLoading>()!.Node.SiblingIndex);

        // The forced load cannot be cancelled: it asks again, with one button.
        while (!hat.IsCompleted || !cap.IsCompleted) Answer(1, () => hat.IsCompleted && cap.IsCompleted);
        Assert.Equal((503, 503), (Finish(hat).code, Finish(cap).code));
        Until(() => Asking);
        outage.Dispose();
        // Button 0 tries again, and with the outage over the forced load can finish.
        Answer(0);

        Assert.True(Finish(lamp).asset != null);
        Until(() => !UIDialogManager.Instance.dialogPresent);
    }

    [Fact]
    public void A_failing_check_asks_even_in_a_silent_load()
    {
        LoadDemo();
        Host(Text("hat"));
        Fault(Outcome.Fail, method: "HEAD");
        var load = Begin("hat");
        Answer(0);
        Answer(1);
        // The GET succeeds once and is not repeated. The six HEADs belong to two rounds, one
        // before each answer: button 0 starts the second and button 1 ends the load.
        Assert.Equal((AssetCode.Canceled, "GET HEAD HEAD HEAD HEAD HEAD HEAD"), (Finish(load).code, Requests()));
    }

    [Fact]
    public void A_forced_load_of_what_does_not_exist_can_be_left_in_the_end()
    {
        LoadDemo();
        var load = Begin("nothing", AssetLoadMode.Force);
        Answer(0);
        Answer(0);
        // Button 0 has asked for two more rounds; in the third dialog button 1 lets go of even a
        // forced load, which then reports the 404.
        Answer(1);
        Assert.Equal(404, Finish(load).code);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("{ no list")]
    public void The_start_up_ends_without_a_preload_list(string? list)
    {
        if (list != null) Package(Text(AssetManager.PreloadListName, list));
        Manager.InitAssetManager();
        // The manager must become ready whether the list is missing (null) or cannot be parsed, or
        // the start-up would hang here.
        Until(() => Manager.ready);
        ExpectLogged("Cannot load preload assets list");
    }

    [Fact]
    public void A_newer_manifest_replaces_the_packaged_one_and_opens_its_lists()
    {
        Assert.Equal(0, Finish(Manager.CheckAndRefreshManifest(2)));
        Package(Text("manifest", "[]"));
        Package(Text("hats", """["red", "tan"]"""));
        Package(Text("parts", """[{"AssetName": "red", "AdeptedBodyType": 3}]"""));
        Assert.Equal((-1, ""), (Finish(Manager.CheckAndRefreshManifest(-1)), Requests()));
        // Version 2 is wanted but the host has no manifest yet, so the refresh fails and the empty
        // packaged one stays in force. That is why the list hats cannot be opened next, although
        // its bundle is packaged.
        Assert.Equal(-1, Finish(Manager.CheckAndRefreshManifest(2)));
        Assert.Null(Finish(Manager.LoadStringList("hats")));

        Host(Text("manifest", """
            [{"assetName": "Hats", "version": 7}, {"assetName": "hats", "version": 8}, {"assetName": "parts"}]
            """), 2);
        // The first call takes over the hosted manifest and returns 1; the second finds version 2
        // already in place and returns 0.
        Assert.Equal((1, 0), (Finish(Manager.CheckAndRefreshManifest(2)), Finish(Manager.CheckAndRefreshManifest(2))));

        // Hats and hats are one key, and the first record wins: version 7, not 8.
        Assert.Equal((2, 7), (Manager.currentManifestVersion, Manager.manifest["hats"].version));
        Assert.Equal(["red", "tan"], Finish(Manager.LoadStringList("HATS")));
        Assert.Equal(3, Assert.Single(Finish(Manager.LoadAssetConfigList("parts"))!).AdeptedBodyType);
        Assert.Null(Finish(Manager.LoadStringList("parts")));
    }

    [Fact]
    public void The_clean_up_frees_the_cache_and_leaves_loaded_assets_usable()
    {
        Assert.Equal(
            (true, 0), Finish(Manager.CleanLocalBundleData()) is var none ? (none.success, none.data) : default);
        Host(Text("hat"));
        Host(Text("cap"));
        var hat = Load<TextAsset>("hat").asset!;
        Read("cap");
        var size = Cache.Sum(file => new FileInfo(file).Length);
        // Discards the requests of the two loads above, so that the later assertions see only what
        // follows the clean-up.
        Requests();

        Assert.Equal(
            (true, size), Finish(Manager.CleanLocalBundleData()) is var all ? (all.success, all.data) : default);

        Assert.Empty(Cache);
        // hat is still held and is served from memory without a request. Read has given cap back,
        // so with its cached file gone it must be downloaded again.
        Assert.Equal(("text", true, ""), (Read("hat"), hat.Alive, Requests()));
        Assert.Equal(("text", "GET HEAD"), (Read("cap"), Requests()));

        File.WriteAllText(Cache[0] + SafeFile.Unfinished, "left by a killed program");
        Restart();
        // The restart removes the unfinished file and leaves the finished copy of cap.
        Assert.Single(Cache);
    }

    /// <summary>
    /// Waits for a dialog and presses one of its buttons, or returns without pressing if the
    /// condition in unless comes true first.
    /// </summary>
    static void Answer(int button, Func<bool>? unless = null)
    {
        Until(() => Asking || unless?.Invoke() == true);
        if (unless?.Invoke() == true) return;
        var dialog = SceneObject.First<StandardDialog>()!;
        UIDialogManager.Instance.DialogResult(dialog, button);
        // Waiting until the dialog is destroyed keeps the next call from answering the same one
        // again.
        Until(() => !dialog);
    }
}
