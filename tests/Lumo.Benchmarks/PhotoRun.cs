/*
 * Takes twenty photos one after another in an offscreen client and measures each on the clock, in
 * processor time of this thread and in that of the whole process. Drafts, light and camera are set
 * up first, and sixty frames pass before the first photo. The median on the clock and the 95th
 * percentile of the thread's own time decide whether the run passes; the process time is only
 * reported.
 */
using System.Diagnostics;
using Lumo.App;
using Lumo.App.Data;

namespace Lumo.Benchmarks;

/// <summary>From the tap on the shutter until the picture lies among the drafts.</summary>
sealed class PhotoRun : ITimedRun
{
    const int Photos = 20;
    const double Longest = 300;

    public string Name => "photo";

    public string About => "photos of the stage, from the tap on the shutter until each lies among the drafts";

    public bool Run(string[] arguments)
    {
        using var bench = new ClientBench(Output.Offscreen);
        EditorBench.Begin(bench.Server);
        DraftDataManager.Instance.Init();
        BackgroundChangeControl.Instance.ChangeDefaultLightRole();
        CameraDirector.Instance.SetCameraStatus(CameraDirector.CameraStatus.Produce, 0);
        for (var i = 0; i < 60; i++) Loop.Step();

        var (wall, own, all) = (new double[Photos], new double[Photos], new double[Photos]);
        for (var i = 0; i < Photos; i++)
        {
            var (began, thread, used) = (Stopwatch.GetTimestamp(), ThreadClock.Milliseconds, Environment.CpuUsage.TotalTime);
            var photo = StageWork.TakePhoto();
            while (!photo.IsCompleted) Loop.Step();
            if (photo.Result == null) throw new IOException("A photo was not kept.");
            wall[i] = Stopwatch.GetElapsedTime(began).TotalMilliseconds;
            own[i] = ThreadClock.Milliseconds - thread;
            all[i] = (Environment.CpuUsage.TotalTime - used).TotalMilliseconds;
            // These frames lie outside the measured span, so work left over from one photo weighs
            // less on the next.
            for (var rest = 0; rest < 10; rest++) Loop.Step();
        }

        Bench.Report("processor time of all threads, median", Bench.Percentile(all, 50), "ms");
        // The single & evaluates both sides, so the second figure is reported even when the first
        // misses its limit.
        return Bench.Report("processor time of the main thread, 95 %", Bench.Percentile(own, 95), "ms", Longest)
            & Bench.Report("on the clock, median", Bench.Percentile(wall, 50), "ms", Longest);
    }
}
