using Lumo.Character;

namespace Lumo.Benchmarks;

/// <summary>The square with as many people as a room holds, all of them walking, while some come and go.</summary>
sealed class PlazaRun : ITimedRun
{
    const int Others = 15, Frames = 600, Comings = 10;
    const double FrameLength = 1000.0 / 60, Longest = 33;

    readonly List<Stranger> _others = [];

    public string Name => "plaza";

    public string About => "frames of the whole program on the square with 16 people who walk, while some come and go. "
        + "Publish it with -p:PublishReadyToRun=true, as ./lumo is";

    public bool Run(string[] arguments)
    {
        using var plaza = new PlazaBench(Output.Offscreen);
        for (var number = 0; number < Others; number++) _others.Add(plaza.Invite());
        Watch(() => _others.TrueForAll(IsThere));
        Report("all walk", Watch(frames: Frames), mostWork: FrameLength);

        List<double> coming = [], going = [];
        for (var number = 0; number < Comings; number++)
        {
            _others[0].Dispose();
            var gone = _others[0];
            _others.RemoveAt(0);
            going.AddRange(Watch(() => !CharacterManager.Instance.GetController(gone.Id)));
            _others.Add(plaza.Invite());
            coming.AddRange(Watch(() => IsThere(_others[^1])));
        }

        return Report("somebody goes", going) & Report("somebody comes", coming);
    }

    static bool IsThere(Stranger stranger) =>
        CharacterManager.Instance.GetController(stranger.Id).OrNull() is { IsLoading: false } && AvatarStage.IsComplete();

    static bool Report(string what, List<double> work, double? mostWork = null)
    {
        Bench.Report($"{what}, frames", work.Count, "");
        Bench.Report($"{what}, usual work of the main thread", Bench.Percentile(work, 50), "ms", mostWork);
        Bench.Report($"{what}, in 99 of 100 frames", Bench.Percentile(work, 99), "ms");
        return Bench.Report($"{what}, most", work.Max(), "ms", Longest);
    }

    /// <summary>
    /// Runs frames at the usual rate, and half a second more when it has happened. Answers the processor time of each,
    /// which other programs disturb less than the clock.
    /// </summary>
    List<double> Watch(Func<bool>? done = null, int frames = 30)
    {
        List<double> work = [];
        for (var rest = frames; rest > 0; rest -= done?.Invoke() == false ? 0 : 1)
        {
            _others.ForEach(one => one.Walk());
            var before = ThreadClock.Milliseconds;
            var time = Bench.Time(() => Loop.Step());
            work.Add(ThreadClock.Milliseconds - before);
            Thread.Sleep(TimeSpan.FromMilliseconds(Math.Max(FrameLength - time, 0)));
        }

        return work;
    }
}
