/*
 * Measures whether the memory of the process grows while avatars come and go on an offscreen
 * stage. Run places eight residents that stay, lets the other 22 outfits visit once as a warm-up,
 * and takes the settled memory as its base. Then 200 visits follow, each of which steps the engine
 * until the avatar has loaded and destroys it again. Only the growth of the settled memory decides
 * the result; the other figures, among them the collector's pauses, are merely reported.
 */
using System.Diagnostics;
using Lumo.Character;

namespace Lumo.Benchmarks;

/// <summary>Whether a place where people come and go all evening ends with the memory that it began with.</summary>
sealed class VisitorsRun : ITimedRun
{
    const int Staying = 8, Outfits = 30, Visits = 200;
    const double MegabytesMore = 20;

    public string Name => "visitors";

    public string About => "memory while 200 avatars come and go, and the pauses that collecting it takes; "
        + "run it with DOTNET_gcConcurrent=1, as the program has it";

    public bool Run(string[] arguments)
    {
        using var bench = new ClientBench(Output.Offscreen);
        AvatarStage.Clear("visitors");
        var camera = AvatarStage.DefaultStage();
        (camera.Fov, camera.Node.Position, camera.Enabled) = (50, new Vector3(0, 2.6f, 5.5f), true);
        camera.Node.LookAt(new Vector3(0, 0.9f, -2));
        for (var number = 0; number < Staying; number++) ClientBench.Finish(AvatarStage.AddResident(number));

        // What the driver keeps of an outfit that it has drawn once is no growth.
        for (var number = Staying; number < Outfits; number++) Visit(number);

        var (before, most, longest) = (Settled(), 0.0, TimeSpan.Zero);
        for (var visit = 0; visit < Visits; visit++)
        {
            // Goes round the 22 outfits of the warm-up: visits 0 and 22 both bring number 8, visit
            // 21 brings 29.
            longest = Max(longest, Visit(Staying + visit % (Outfits - Staying)));
            most = Math.Max(most, Memory());
        }

        Bench.Report("before", before, "MB");
        Bench.Report("most", most, "MB");
        Bench.Report("longest pause of the collector", longest.TotalMilliseconds, "ms");
        Bench.Report("pause for a change of screen", Pause(() => ClientBench.Finish(Assets.ReleaseUnused())), "ms");
        return Bench.Report("more than before", Settled() - before, "MB", MegabytesMore);
    }

    static TimeSpan Max(TimeSpan a, TimeSpan b) => a > b ? a : b;

    static double Memory()
    {
        using var process = Process.GetCurrentProcess();
        return process.WorkingSet64 / 1048576.0;
    }

    /// <summary>Without what the collector has merely not come to yet.</summary>
    static double Settled()
    {
        // The working set shrinks only when freed pages go back to the system, which the
        // aggressive mode asks for.
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        GC.WaitForPendingFinalizers();
        return Memory();
    }

    static double Pause(Action work)
    {
        var before = GC.GetTotalPauseDuration();
        work();
        return (GC.GetTotalPauseDuration() - before).TotalMilliseconds;
    }

    /// <summary>Answers the longest time that the collector has stopped a frame.</summary>
    static TimeSpan Visit(int number)
    {
        var (coming, longest) = (AvatarStage.AddResident(number), TimeSpan.Zero);
        // Counts down only in steps after which the avatar has come and the stage is complete, so
        // ten such frames are played however long the loading takes.
        for (var rest = 10; rest > 0; rest -= coming.IsCompleted && AvatarStage.IsComplete() ? 1 : 0)
        {
            var before = GC.GetTotalPauseDuration();
            Loop.Step();
            Thread.Sleep(1);
            longest = Max(longest, GC.GetTotalPauseDuration() - before);
        }

        // Throws what loading threw, as a failed task counts as completed in the loop above.
        coming.GetAwaiter().GetResult();
        CharacterManager.Instance.DestroyPlayer(number + 1);
        return longest;
    }
}
