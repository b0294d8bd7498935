/*
 * Times the feed beside a playing film, at rest and scrolling, and measures what memory stays
 * after hundreds of posts. The order of Run matters: Serve maps the route before Open shows the
 * panel, and both Watch runs need a film that plays. A short Scroll then lets pools and caches
 * grow before Rest takes a baseline, and a long Scroll with a second Rest shows what was kept.
 * Watch and Scroll time their frames through StepOnce and sleep for what is left of 16.7 ms.
 */
using System.Runtime.InteropServices;
using System.Text.Json;
using Lumo.App.Panel;
using Lumo.Server;
using Microsoft.AspNetCore.Http;

namespace Lumo.Benchmarks;

/// <summary>Scrolls the feed, whose posts, pictures and films come from a backend in this process.</summary>
sealed class FeedRun : ITimedRun
{
    const int Posts = 500, PageSize = 10, PixelsPerFrame = 120, Seeded = 60;
    const double FrameMilliseconds = 16.7;

    /// <summary>Megabytes of the two buffers through which pictures go, which their pool may have let go or not.</summary>
    const double Buffers = 17;

    public string Name => "feed";

    public string About => "500 posts: frame times beside a film, memory that remains. An argument gets the screen";

    public bool Run(string[] arguments)
    {
        using var bench = new ClientBench(Output.Offscreen);
        Serve(bench.Server.Switches);
        var list = Open();
        var player = list.Get<VideoPlayer>()!;
        if (!Loop.StepUntil(() => player.Playing, seconds: 20)) throw new TimeoutException("No film has begun.");

        var film = Watch(() => { });
        var frame = 0;
        // Moves by one a frame up to 300 and back: 0 at frame 0, 300 at frame 300, 1 at frame 599.
        // The 1200 calls from Watch make two whole rounds.
        var scrolling = Watch(() => list.scroller.Position = 300 - Math.Abs(frame++ % 600 - 300));
        if (arguments is [var picture]) File.WriteAllBytes(picture, Screen.Capture().ToPng());

        // Ends near post 50. Rest goes back to the start, so the second Scroll passes these posts
        // again before it meets new ones.
        Scroll(list, to: Posts / 10);
        var (objects, process) = Rest(list.scroller);
        var times = Scroll(list, to: Posts);
        var (objectsAfter, processAfter) = Rest(list.scroller);
        var kept = Bench.Report("Objects kept after 450 further posts", (objectsAfter - objects) / 1e6, "MB", 8 + Buffers);
        kept &= Bench.Report("Memory of the process kept", (processAfter - process) / 1e6, "MB", 64 + Buffers);
        kept &= Report("Beside a film", film);
        kept &= Report("Scrolling beside a film", scrolling);
        kept &= Bench.Report("Scrolling on, median frame", Bench.Percentile(times, 50), "ms", 8);
        var slow = Bench.Percentile(times, 95);
        return kept & Bench.Report("Scrolling on, 95th percentile", slow, "ms", FrameMilliseconds);
    }

    /// <summary>
    /// The bytes are divided as whole numbers: over the 600 counted frames, 599 bytes in all still
    /// give 0, while 600 give 1 and exceed the limit.
    /// </summary>
    static bool Report(string what, (List<double> Times, long Bytes) frames) =>
        Bench.Report($"{what}, median frame", Bench.Percentile(frames.Times, 50), "ms", 8)
        & Bench.Report($"{what}, allocated a frame", frames.Bytes / frames.Times.Count, "B", 0);

    static void Serve(Switches switches) => switches.Map("GET", "/stream/newest/list", context =>
    {
        // Ids fall from 500 to 1 as numbers rise from 0. The first page ends with id 491, and 500
        // - 491 + 1 = 10 is the next number. After id 1 this gives 500, and the page is empty.
        var after = int.TryParse(context.Request.Query["lastId"], out var lastId) ? Posts - lastId + 1 : 0;
        return context.Response.WriteAsync(JsonSerializer.Serialize(
            from number in Enumerable.Range(after, Math.Min(PageSize, Posts - after))
            let isFilm = number == 0
            let name = $"https://img.lumo.test/photos/post_{(isFilm ? 17 : number % Seeded + 1)}"
            select new
            {
                id = Posts - number,
                word = $"Number {number}",
                type = isFilm ? 2 : 1,
                stream = isFilm ? $"{name}.mp4" : $"{name}.jpg?{number}",
                thumbnail = isFilm ? $"{name}.jpg" : "",
                starCount = number,
                commentCount = number,
                status = 1,
                user = new { id = number + 10, name = $"Person {number}" }
            }));
    });

    static UIScrollView Open()
    {
        var template = Assets.Load<MainPanelFeedPanel>("UICells/MainPanelFeedPanel")!;
        var feed = EngineObject.Copy(template, SceneObject.Find("PanelRoot")!.Node);
        feed.InitializeComponent();
        feed.OnLoad(null);
        feed.OnPanelActivate();
        feed.NewestTab.IsOn = true;
        return feed.newestScroller;
    }

    /// <summary>A few seconds in one place, after the same once to warm up.</summary>
    static (List<double> Times, long Bytes) Watch(Action eachFrame)
    {
        const int Frames = 600;
        // Has room for both halves at once, because Add runs between the two readings of allocated
        // bytes and a growing list would be counted.
        List<double> times = new(2 * Frames);
        var bytes = 0L;
        for (var i = 0; i < 2 * Frames; i++)
        {
            // Runs before the readings, so its own time and bytes stay out of the result.
            eachFrame();
            var before = GC.GetAllocatedBytesForCurrentThread();
            times.Add(StepOnce());
            if (i >= Frames) bytes += GC.GetAllocatedBytesForCurrentThread() - before;
            Thread.Sleep(TimeSpan.FromMilliseconds(Math.Max(0, FrameMilliseconds - times[^1])));
        }

        return (times[Frames..], bytes);
    }

    /// <summary>What native code has freed counts as the process's own until then.</summary>
    [DllImport("libc", EntryPoint = "malloc_trim")]
    static extern int ReturnFreeMemory(nint kept);

    /// <returns>The work of the main thread in milliseconds, which other programs disturb little.</returns>
    static double StepOnce()
    {
        var before = ThreadClock.Milliseconds;
        Loop.Step();
        return ThreadClock.Milliseconds - before;
    }

    static List<double> Scroll(UIScrollView list, int to)
    {
        List<double> times = [];
        while (list.scroller.IndexAt(list.scroller.Position) < to - 2)
        {
            list.scroller.Position += PixelsPerFrame;
            times.Add(StepOnce());

            // At the pace of a screen, so that pictures and pages arrive while they are wanted.
            Thread.Sleep(TimeSpan.FromMilliseconds(Math.Max(0, FrameMilliseconds - times[^1])));
        }

        return times;
    }

    /// <summary>The bytes in use, once the list has stood at its start for a while.</summary>
    static (long Objects, long Process) Rest(ListScroller scroller)
    {
        scroller.Position = 0;
        // The condition is never true, so this steps for the whole two seconds.
        Loop.StepUntil(() => false, seconds: 2);
        var objects = GC.GetTotalMemory(forceFullCollection: true);
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive);
        // The import is looked up at its first call, so the check keeps systems without this
        // library from failing. WorkingSet has to be read afterwards.
        if (OperatingSystem.IsLinux()) ReturnFreeMemory(0);
        return (objects, Environment.WorkingSet);
    }
}
