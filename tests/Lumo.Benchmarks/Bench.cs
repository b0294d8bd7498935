using System.Diagnostics;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>A running engine with a data folder of its own, and the means to time its frames.</summary>
sealed class Bench : IDisposable
{
    readonly TempFolder _data = new();

    public Bench(Output output = Output.Offscreen, Action<EngineOptions>? configure = null)
    {
        var content = Path.Combine(Repository.Root, "content");
        var options = new EngineOptions
        {
            Output = output,
            ManualClock = true,
            PictureHeight = 1170,
            Content = content,
            Data = _data["data"],
        };
        configure?.Invoke(options);
        Loop.Start(options);
    }

    /// <summary>
    /// Milliseconds of one piece of drawing, including what the driver has still to do when it returns.
    /// </summary>
    public static double Time(Action draw)
    {
        var start = Stopwatch.GetTimestamp();
        draw();
        Display.Gl.Finish();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    public static double Percentile(IReadOnlyCollection<double> times, int percent) =>
        times.Order().ElementAt((times.Count - 1) * percent / 100);

    /// <summary>Bytes that this thread allocates over so many frames, after a second of warming up.</summary>
    public static long Allocated(int frames)
    {
        for (var i = 0; i < 60; i++) Loop.Step();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < frames; i++) Loop.Step();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }

    /// <summary>Prints a figure and answers whether it keeps its limit, if it has one.</summary>
    public static bool Report(string what, double value, string unit, double? limit = null)
    {
        var kept = !(value > limit);
        var verdict = limit == null ? "" : $"at most {limit}{(kept ? "" : "  MISSED")}";
        Console.WriteLine($"{what,-44}{value,10:0.##} {unit,-6}{verdict}");
        return kept;
    }

    public void Dispose()
    {
        Loop.Stop();
        _data.Dispose();
    }
}
