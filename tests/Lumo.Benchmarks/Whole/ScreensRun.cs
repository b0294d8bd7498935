using Lumo.App;
using Lumo.App.Panel;
using Lumo.Desktop;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>
/// Opens every screen as a person does, by the scripts in "tests/scripts/tour", three times over. It counts the work of
/// the main thread, which other programs disturb less than the clock. Only a published program brings its machine code
/// along; else the first visits also compile it.
/// </summary>
sealed class ScreensRun : ITimedRun
{
    const double FirstPicture = 100, LongestFrame = 50, FrameTime = 1000 / 60.0;
    const int UsualRounds = 3, SlideFrames = 40;
    const long Growth = 30 << 20;

    readonly Dictionary<(string Screen, bool AtFirst), (double Picture, double Frame)> _times = [];
    readonly BackendVerb _actions = new();
    string _shown = "";
    double _late;
    int _sliding;
    bool _first;

    public string Name => "screens";

    public string About =>
        "first picture and worst frame of every screen, and memory; takes names of tours, and a number of rounds";

    /// <summary>Answers whoever taps a way to another map, and covers the screen while the map is loaded.</summary>
    static MapLoadingDialog? Journey => SceneObject.Find("mapLoadingPrefab(Clone)").OrNull()?.Get<MapLoadingDialog>();

    /// <summary>The screen, with the popups, the dialog and the journey above it.</summary>
    static string Shown => string.Join(" ", UIPopupPanelManager.Instance.popupPanelRoot.Children
        .Select(child => child.Object.Get<BasePopupPanel>()).Where(popup => popup != null && !popup.isPopping)
        .Append<Component?>(UIDialogManager.Instance.curDialog).Append(Journey)
        .Where(above => above != null).Select(above => above!.Name.Replace("(Clone)", ""))
        .Prepend(AppBench.Panels.GetCurrentPanelName()));

    public bool Run(string[] arguments)
    {
        var names = arguments.ToList();
        var rounds = UsualRounds;
        names.RemoveAll(name => int.TryParse(name, out var number) && (rounds = number) > 0);
        var tours = Directory.GetFiles(Path.Combine(Repository.Root, "tests", "scripts", "tour"), "*.txt").Order()
            .Where(path => names.Count == 0 || names.Contains(Path.GetFileNameWithoutExtension(path))).ToList();
        using var app = new AppBench(Output.Offscreen);
        _actions.Take(app.Server);
        List<long> memory = [];
        for (var round = 1; round <= rounds; round++)
        {
            _first = round == 1;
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

        Print();
        var kept = Bench.Report("slowest first picture", _times.Values.Max(time => time.Picture), "ms", FirstPicture);
        kept &= Bench.Report("longest frame of a slide", _times.Values.Max(time => time.Frame), "ms", LongestFrame);
        if (rounds == 1) return kept;
        return kept & Bench.Report("growth in the last round", (memory[^1] - memory[^2]) / 1048576.0, "MB", Growth / 1048576.0);
    }

    void Print()
    {
        Console.WriteLine($"{"ms: first picture, longest frame",-76}{"first visit",18}{"later",18}");
        foreach (var screen in _times.GroupBy(time => time.Key.Screen).OrderByDescending(s => s.Max(time => time.Value)))
            Console.WriteLine($"{screen.Key,-76}{Times(screen.Key, true)}{Times(screen.Key, false)}");

        string Times(string screen, bool atFirst) => _times.TryGetValue((screen, atFirst), out var time)
            ? $"{time.Picture,10:0.0}{time.Frame,8:0.0}" : new string(' ', 18);
    }

    internal static void GoHome()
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

    /// <summary>
    /// From the frame that hears of the tap, to the one that shows another screen, and on while that slides in. What
    /// fades out first is meant to take its time, so earlier frames count with what they take beyond theirs. How long a
    /// map loads behind its cover is the matter of <see cref="EnterRun"/>.
    /// </summary>
    void Watch(double work)
    {
        if (Input.PrimaryDown || Input.PrimaryUp || Input.BackDown || Journey.OrNull()?.Covers.IsCompleted == true) _late = 0;
        if (Shown != _shown)
        {
            (_shown, _sliding) = (Shown, SlideFrames);
            Note(_late + work, 0);
        }
        else if (_sliding-- > 0)
        {
            Note(0, work);
        }

        _late += Math.Max(0, work - FrameTime);
    }

    void Note(double picture, double frame)
    {
        var (knownPicture, knownFrame) = _times.GetValueOrDefault((_shown, _first));
        _times[(_shown, _first)] = (Math.Max(picture, knownPicture), Math.Max(frame, knownFrame));
    }
}
