using System.Text.Json;
using Lumo.App.Panel;
using Lumo.Server;
using Microsoft.AspNetCore.Http;

namespace Lumo.Benchmarks;

/// <summary>Scrolls a real list screen, whose rows and pictures come from a backend in this process.</summary>
sealed class ListRun : ITimedRun
{
    const int Rows = 10_000, PageSize = 500, Pictures = 1000, PixelsPerFrame = 90;
    const double FrameMilliseconds = 16.7;

    int _served;

    public string Name => "list";

    public string About => "10,000 rows: frame times, memory after 1,000 pictures. A file as argument gets the screen";

    public bool Run(string[] arguments)
    {
        using var bench = new ClientBench(Output.Offscreen);
        Serve(bench.Server.Switches);
        var list = Open();

        Scroll(list.scroller, from: Pictures, rows: 100);
        var before = Rest(list.scroller);
        _served = 0;
        var times = Scroll(list.scroller, from: 0, rows: Pictures);
        Bench.Report("Pictures fetched", _served, "");
        if (arguments is [var picture]) File.WriteAllBytes(picture, Screen.Capture().ToPng());
        var kept = Bench.Report("Memory kept after 1,000 pictures", (Rest(list.scroller) - before) / 1e6, "MB", 8);
        kept &= Bench.Report("Scrolling with pictures, median frame", Bench.Percentile(times, 50), "ms", 8);
        var slow = Bench.Percentile(times, 95);
        return kept & Bench.Report("Scrolling with pictures, 95th percentile", slow, "ms", FrameMilliseconds);
    }

    void Serve(Switches switches)
    {
        switches.Map("POST", "/user/block/list", context =>
        {
            var after = int.TryParse(context.Request.Form["lastId"], out var lastId) ? lastId : 0;
            return context.Response.WriteAsync(JsonSerializer.Serialize(
                from id in Enumerable.Range(after + 1, Math.Min(PageSize, Rows - after))
                let avatar = $"https://img.lumo.test/face.jpg?{id}"
                select new { id, blockId = id, name = $"Person {id}", avatar }));
        });

        var pixels = new byte[256 * 256 * 4];
        new Random(1).NextBytes(pixels);
        var file = Texture.FromPixels(256, 256, pixels).ToJpeg(80);
        switches.Map("GET", "/face.jpg", context =>
        {
            Interlocked.Increment(ref _served);
            return context.Response.Body.WriteAsync(file).AsTask();
        });
    }

    static UIScrollView Open()
    {
        UIPanelManager.Instance.PushPanel(ScreenName.UserBlackListPanel);
        var list = UIPanelManager.Instance.currentPanel!.InChildren<UIScrollView>()!;
        var whole = Loop.StepUntil(() =>
        {
            list.scroller.Position = list.scroller.ScrollSize;
            return list.loadedAll;
        }, seconds: 120);
        return whole ? list : throw new TimeoutException("The rows did not arrive.");
    }

    static List<double> Scroll(ListScroller scroller, int from, int rows)
    {
        List<double> times = [];
        scroller.JumpTo(from);
        while (scroller.IndexAt(scroller.Position) < from + rows)
        {
            scroller.Position += PixelsPerFrame;
            times.Add(Bench.Time(() => Loop.Step()));

            // At the pace of a screen, so that pictures arrive while their rows are seen.
            Thread.Sleep(TimeSpan.FromMilliseconds(Math.Max(0, FrameMilliseconds - times[^1])));
        }

        return times;
    }

    /// <summary>The bytes in use, once the list has stood at its start for a while.</summary>
    static long Rest(ListScroller scroller)
    {
        scroller.Position = 0;
        Loop.StepUntil(() => false, seconds: 2);
        return GC.GetTotalMemory(forceFullCollection: true);
    }
}
