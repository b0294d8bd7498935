using Lumo.App.Panel;
using Lumo.Desktop;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>
/// Opens every screen as a person does, by the scripts in "tests/scripts/tour", three times over. It counts the work of
/// the main thread, which other programs disturb less than the clock.
/// </summary>
sealed class ScreensRun : ITimedRun
{
    const double FirstPicture = 100, LongestFrame = 50;
    const int Rounds = 3, SlideFrames = 40;
    const long Growth = 30 << 20;

    readonly Dictionary<string, (double Picture, double Frame)> _screens = [];
    readonly BackendVerb _actions = new();
    string _shown = "";
    double _since, _worst;
    int _sliding;

    public string Name => "screens";

    public string About => "first picture and worst frame of every screen, and the memory after three rounds; takes names of tours";

    static string Shown =>
        AppBench.Panels.GetCurrentPanelName() + (UIDialogManager.Instance.curDialog.OrNull() is { } dialog
            ? " " + dialog.Object.Name.Replace("(Clone)", "") : "");

    public bool Run(string[] arguments)
    {
        var tours = Directory.GetFiles(Path.Combine(Repository.Root, "tests", "scripts", "tour"), "*.txt").Order()
            .Where(path => arguments.Length == 0 || arguments.Contains(Path.GetFileNameWithoutExtension(path))).ToList();
        using var app = new AppBench(Output.Offscreen);
        _actions.Take(app.Server);
        List<long> memory = [];
        for (var round = 1; round <= Rounds; round++)
        {
            // The first round also compiles the code, which the published program brings along.
            if (round <= 2) _screens.Clear();
            foreach (var tour in tours)
            {
                // What a screen explains at its first visit only would be missed in the next round.
                Prefs.Delete(Lumo.DraftPanel.VisitedKey);
                Play(File.ReadAllText(tour));
                GoHome();
            }

            GC.Collect(2, GCCollectionMode.Forced, blocking: true, compacting: true);
            memory.Add(GC.GetTotalMemory(forceFullCollection: true));
            Bench.Report($"memory after round {round}", memory[^1] / 1048576.0, "MB");
        }

        foreach (var (name, (picture, frame)) in _screens.OrderByDescending(screen => screen.Value.Picture))
            Console.WriteLine($"{name,-44}{picture,8:0.0} ms {frame,8:0.0} ms");
        var kept = Bench.Report("slowest first picture", _screens.Values.Max(screen => screen.Picture), "ms", FirstPicture);
        kept &= Bench.Report("longest frame of a slide", _screens.Values.Max(screen => screen.Frame), "ms", LongestFrame);
        return kept & Bench.Report("growth in the last round", (memory[^1] - memory[^2]) / 1048576.0, "MB", Growth / 1048576.0);
    }

    static void GoHome()
    {
        while (AppBench.Panels.Panels.Count > 1)
        {
            Loop.StepUntil(() => !AppBench.Panels.PanelChanging);
            AppBench.Panels.PopPanel();
            Loop.StepUntil(() => !AppBench.Panels.PanelChanging);
        }

        new ScriptDriver { Patience = 60 }.Run("tap tabbedNavigator/home");
    }

    void Play(string script)
    {
        _shown = Shown;
        var driver = new ScriptDriver { Patience = 60 };
        _actions.AddTo(driver);
        WorldVerbs.AddTo(driver);
        var playing = driver.Play(script);
        while (!playing.IsCompleted)
        {
            var before = ThreadClock.Milliseconds;
            Loop.Step();
            Watch(ThreadClock.Milliseconds - before);
            Thread.Sleep(1);
        }

        playing.GetAwaiter().GetResult();
    }

    /// <summary>From the frame that hears of the tap, to the one that shows another screen, and on while that slides in.</summary>
    void Watch(double work)
    {
        if (Input.PrimaryDown || Input.PrimaryUp || Input.BackDown) _since = 0;
        _since += work;
        if (Shown != _shown)
        {
            (_shown, _sliding, _worst) = (Shown, SlideFrames, 0);
            Note(_since, 0);
        }
        else if (_sliding-- > 0 && work > _worst)
        {
            Note(0, _worst = work);
        }
    }

    void Note(double picture, double frame)
    {
        var (knownPicture, knownFrame) = _screens.GetValueOrDefault(_shown);
        _screens[_shown] = (Math.Max(picture, knownPicture), Math.Max(frame, knownFrame));
    }
}
