/*
 * Measures how long a tapped garment takes to be worn, how smoothly its list scrolls and how much
 * managed memory stays behind. Run opens the clothes screen in an offscreen client and goes
 * through the lists three times; the times of the first round are thrown away. TryList opens one
 * list, has it load, scrolls through it and hands each garment to PutOn, which chooses it and
 * steps frames until the avatar wears it. The waiting goes through Frames, which steps the engine
 * at up to sixty frames a second and can note the processor time of each.
 */
using System.Diagnostics;
using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.Benchmarks;

/// <summary>Tries on every garment that there is, one tap after another, as somebody does who cannot decide.</summary>
sealed class WardrobeRun : ITimedRun
{
    const double FrameLength = 1000.0 / 60, LongestWait = 200, SlowestScroll = 8;
    const float PixelsPerFrame = 60;

    static readonly string[] Lists =
    [
        "clothes_top", "clothes_dress", "clothes_bottom", "clothes_socks", "clothes_shoes", "clothes_coat",
        "clothes_gloves", "accessory_hat", "accessory_necklace", "accessory_earrings", "accessory_earrings_right",
        "accessory_handaccessory", "accessory_handaccessory_right", "accessory_hairaccessory", "accessory_handhelds",
        "accessory_handhelds_right", "accessory_other", "hair_front", "hair_back", "hair_side", "hair_over",
    ];

    /// <summary>
    /// _waits holds milliseconds by the clock and _frames numbers of frames, while _scrolls and
    /// _still hold milliseconds of processor time per frame.
    /// </summary>
    readonly List<double> _waits = [], _frames = [], _scrolls = [], _still = [];
    int _bare;

    public string Name => "wardrobe";

    public string About => "from a tap on a garment until it is worn, scrolling its list, memory that remains";

    static UIPanelManager Panels => UIPanelManager.Instance;

    public bool Run(string[] arguments)
    {
        using var bench = new ClientBench(Output.Offscreen);
        EditorBench.Begin(bench.Server);
        Panels.PushPanel(ScreenName.ClothesPanel);
        Frames(60);

        // The first round downloads, and pays for code that runs for the first time.
        var garments = TryAll();
        var before = Rest();
        // _bare is not among them, so bare frames of the first round count towards its limit as
        // well.
        foreach (var times in new[] { _waits, _frames, _scrolls, _still }) times.Clear();
        TryAll();
        TryAll();
        Bench.Report("garments", garments, "");
        Bench.Report("from tap to worn, median", Bench.Percentile(_waits, 50), "ms");
        Bench.Report("from tap to worn, median frames", Bench.Percentile(_frames, 50), "");
        Bench.Report("from tap to worn, most frames", _frames.Max(), "");
        Bench.Report("still screen, median frame", Bench.Percentile(_still, 50), "ms");
        // The single & evaluates all four, so each figure is reported even after one has failed.
        return Bench.Report("from tap to worn, 95th percentile", Bench.Percentile(_waits, 95), "ms", LongestWait)
            & Bench.Report("frames without the old and the new one", _bare, "", limit: 0)
            & Bench.Report("scrolling, median frame", Bench.Percentile(_scrolls, 50), "ms", SlowestScroll)
            & Bench.Report("memory kept by two more rounds", (Rest() - before) / 1e6, "MB", 8);
    }

    /// <summary>At the pace of a screen.</summary>
    /// <param name="count">How many.</param>
    /// <param name="times">Gets the processor time that each took.</param>
    /// <param name="before">Begins each.</param>
    static void Frames(int count, List<double>? times = null, Action? before = null)
    {
        for (var i = 0; i < count; i++)
        {
            var work = ThreadClock.Milliseconds;
            var time = Bench.Time(() =>
            {
                before?.Invoke();
                Loop.Step();
            });
            times?.Add(ThreadClock.Milliseconds - work);
            // Sleeps for what is left of 16.7 ms, and not at all after a frame that took longer.
            Thread.Sleep(TimeSpan.FromMilliseconds(Math.Max(FrameLength - time, 0)));
        }
    }

    static int Parts => EditorBench.Avatar.GetCharacterAssetList()!.Length;

    static bool IsWorn(AssetMetaData garment) =>
        Array.Exists(EditorBench.Avatar.GetCharacterAssetList()!, part => part.CleanedName == garment.assetName);

    /// <summary>The bytes in use, managed ones only.</summary>
    static long Rest()
    {
        Frames(120);
        return GC.GetTotalMemory(forceFullCollection: true);
    }

    int TryAll() => Lists.Sum(list => TryList("assetlist_" + list));

    int TryList(string name)
    {
        Panels.PushPanel(ScreenName.AssetChangePanel,
            new AssetChangePanelData { characterAssetController = EditorBench.Avatar, clothesType = name });
        while (Panels.PanelChanging) Frames(1);
        var list = Panels.currentPanel!.InChildren<UIScrollView>()!;
        // Waits for the first entry and, if there is anything to scroll, until all of the list has
        // loaded. The position is set to the end again in each round, as the list grows while it
        // loads.
        while (!list.loadedAll && list.scroller.ScrollSize > 0 || list.dataList.Count == 0)
        {
            list.scroller.Position = list.scroller.ScrollSize;
            Frames(1);
        }

        list.scroller.Position = 0;
        // One step per frame: a scroll size of 1200 takes 20 frames.
        Frames((int)(list.scroller.ScrollSize / PixelsPerFrame), _scrolls, () => list.scroller.Position += PixelsPerFrame);
        var rows = list.Get<StringPropertyScrollController>()!;
        var garments = list.dataList.ConvertAll(entry => ((AssetMetaCellData)entry.data!).data);
        foreach (var garment in garments) PutOn(rows, garment);
        Panels.PopPanel();
        while (Panels.PanelChanging) Frames(1);
        return garments.Count;
    }

    void PutOn(StringPropertyScrollController rows, AssetMetaData garment)
    {
        var (start, frames, parts) = (Stopwatch.GetTimestamp(), 0, Parts);
        rows.Chosen!(garment);
        for (; !IsWorn(garment); frames++)
        {
            // Until the new garment is worn, the number of parts has to stay what it was before
            // the tap; each frame that begins with another number counts as bare.
            if (Parts != parts) _bare++;
            Frames(1);
        }

        _waits.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        _frames.Add(frames);
        Frames(10, _still);
    }
}
