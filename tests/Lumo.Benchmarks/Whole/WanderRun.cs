/*
 * Drives the program with random input for a set span of program time, and passes only if no fault
 * was collected. Run lets Wander act step by step; after every 60 steps it ends a cut connection,
 * has ReturnHome look for the way back, and now and then lets CompareOverRestart check what
 * outlives a restart. Input goes through Do and Pass, which step the main loop, count the time
 * that ends the run, note the screens seen and start the program again once it has quit. Faults
 * come from the log through Hear, from PeopleWatch and from the checks here, and all end in Fault.
 * The steps share _lastSteps, the trail printed with a fault, and _cut, the trouble now switched
 * on.
 */
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Notice;
using Lumo.App.Panel;
using Lumo.App.User;
using Lumo.Server;

namespace Lumo.Benchmarks;

/// <summary>
/// Taps, drags, types and presses keys at random, on every screen that it comes to, while the connection breaks and the
/// program ends and starts again. Nothing may throw, and from everywhere there must be a way back home.
/// </summary>
sealed class WanderRun : ITimedRun
{
    /// <summary>
    /// ReturnHome gives up after 250 tries. Those past HastySteps wait 150 ms of real time each,
    /// which adds up to 189 × 0.15, about 28 seconds.
    /// </summary>
    const int UsualMinutes = 60, StepsBetweenReturns = 60, ReturnSteps = 250, HastySteps = 60;
    const float StepSeconds = 0.7f, SettlingSeconds = 8, PatienceSeconds = 60;

    /// <summary>Nothing gets through, answers are lost, come late, or requests arrive twice.</summary>
    static readonly Outcome[] _troubles = [Outcome.Drop, Outcome.Lose, Outcome.Hold, Outcome.Twice];

    /// <summary>What a cut connection has the program log, whose user hears of it too.</summary>
    static readonly string[] _ofCuts = ["Without login !", "Connection reset by peer", "Server Address is not retrived", "Cannot load", "load failed"];

    /// <summary>Parts of the names of what leads out of a screen.</summary>
    static readonly string[] _waysOut = ["exit", "back", "close", "cancel", "setting", "button1"];

    /// <summary>Buttons that lead away from people and posts.</summary>
    static readonly string[] _elsewhere =
        ["home", "shop", "makePhotoButton", "dressButton", "missionButton", "bannerBtn", "shopButton", "buttonAddCoins"];

    readonly List<string> _lastSteps = [];
    /// <summary>
    /// Faults are kept without their digits, as Fault builds them, so that the set holds one entry
    /// for each kind.
    /// </summary>
    readonly HashSet<string> _faults = [], _screens = [];
    Random _random = new();
    AppBench _app;
    PeopleWatch _people;
    /// <summary>
    /// Set while a trouble is switched on; disposing it ends the trouble. Null means that the
    /// connection works.
    /// </summary>
    IDisposable? _cut;
    /// <summary>
    /// Program time, not clock time. Only Pass adds to it, so waits in Loop.StepUntil do not count
    /// towards the end of the run.
    /// </summary>
    double _seconds;
    int _cuts, _restarts, _said;

    /// <summary>Stays among people and posts.</summary>
    bool _inFeed;

    public string Name => "wander";

    public string About => "random taps, keys, bad connections and restarts; takes minutes of program time (60), a seed, and \"feed\" to stay among people and posts";

    public bool Run(string[] arguments)
    {
        var minutes = arguments.Length > 0 ? double.Parse(arguments[0]) : UsualMinutes;
        // Printed below, so that a run can be given the same random choices again as its second
        // argument.
        var seed = arguments.Length > 1 ? int.Parse(arguments[1]) : Environment.TickCount;
        Console.WriteLine($"seed {seed}");
        _random = new Random(seed);
        _inFeed = arguments.Length > 2;
        // Heard from before the program starts until after it is disposed, so that errors at
        // either end count too.
        EngineLog.Written += Hear;
        using (_app = new AppBench(Output.None))
        {
            // Shares the one random source, so that the seed governs its choices as well, and
            // reports through Fault.
            _people = new(_app.Server, _random, Fault);
            for (var step = 1; _seconds < 60 * minutes; step++)
            {
                // With a MainPanelSelfPanel present this enters the feed at once; on the rest of
                // home it does so one time in six, and the random number is drawn only there.
                if (_inFeed && AppBench.IsHome && (SceneObject.First<MainPanelSelfPanel>() || _random.Next(6) == 0)) EnterFeed();
                Wander();
                _people.CheckWords();
                if (step % StepsBetweenReturns != 0) continue;
                Connect();
                // Taken before ReturnHome adds its own steps, which would push out those that led
                // into the dead end.
                var steps = string.Join(", ", _lastSteps.TakeLast(14));
                if (!ReturnHome()) Fault($"no way home after {steps}");
                else if (_random.Next(6) == 0) CompareOverRestart();
            }

            Connect();
            _people.CheckWords();
        }

        EngineLog.Written -= Hear;
        Bench.Report("minutes of program time", _seconds / 60, "");
        Bench.Report("screens seen", _screens.Count, "");
        Bench.Report("connections cut", _cuts, "");
        Bench.Report("restarts", _restarts, "");
        Bench.Report("texts written", _said, "");
        Console.WriteLine(string.Join(' ', _screens.Order()));
        Console.WriteLine(string.Join('\n', _people.Toasts));
        return Bench.Report("faults", _faults.Count, "", limit: 0);
    }

    static string Where => AppBench.Panels.GetCurrentPanelName()
        + (UIDialogManager.Instance.curDialog.OrNull() is { Object.ActiveInScene: true } dialog ? " " + dialog.Object.Name : "");

    void Hear(LogKind kind, string text)
    {
        // Relies on the order of LogKind: Error and what ranks above it count. The texts of cuts
        // are left out whether or not a cut is on just now.
        if (kind >= LogKind.Error && !_ofCuts.Any(text.Contains)) Fault(text);
    }

    void Fault(string text)
    {
        // One line for each kind of fault; the numbers in it differ.
        var first = text.Split('\n')[0];
        // "12 coins lost" and "7 coins lost" both become " coins lost", so only the first is
        // printed and counted. Only the first line makes the key, so a differing stack trace below
        // it makes no new fault.
        if (!_faults.Add(new string([.. first.Where(letter => !char.IsDigit(letter))]))) return;
        Console.WriteLine($"{_seconds:0} s, after {string.Join(", ", _lastSteps.TakeLast(12))}: {text}");
    }

    void Wander()
    {
        // Rows are no buttons, and where one can talk there is much to go wrong.
        var isTalking = _inFeed && AppBench.Panels.currentPanel is CommentWriterPanel or SearchPage or WorldMainPanel;
        // Of 100 numbers, 62 tap a button, 12 tap anywhere, 10 go back, 8 drag, 4 type and 4
        // switch the connection. While talking, numbers start at 62, which drops the button taps
        // and raises typing from 4 in 100 to 4 in 38.
        switch (isTalking ? 62 + _random.Next(38) : _random.Next(100))
        {
            case < 62:
                TapSomething();
                break;
            case < 74:
                Do("tap anywhere", () => Input.Tap(Anywhere()));
                break;
            case < 84:
                Do("back", () => Input.Press(Key.Escape));
                break;
            case < 92:
                Drag();
                break;
            case < 96:
                Say();
                break;
            default:
                if (_cut != null) Connect();
                else Cut();
                break;
        }
    }

    void Do(string what, Action action)
    {
        // Noted before the action, which may change the screen that Where names.
        _lastSteps.Add($"{Where}: {what}");
        action();
        Pass(StepSeconds);
    }

    /// <summary>
    /// Takes a step of the loop as a sixtieth of a second: 8 seconds are 480 steps, with 60 short
    /// sleeps between them. It may end in a restart, so callers must look again at which screen is
    /// shown.
    /// </summary>
    void Pass(float seconds)
    {
        for (var frames = (int)(seconds * 60); frames > 0; frames--)
        {
            Loop.Step();
            if (frames % 8 == 0) Thread.Sleep(1);
        }

        _seconds += seconds;
        _screens.Add(Where);

        // Two presses of the back key leave the program.
        if (Loop.Quitting) Restart();
    }

    Vector2 Anywhere() => new(_random.Next((int)Screen.Width), _random.Next((int)Screen.Height));

    void TapSomething(bool leaving = false)
    {
        List<(Selectable One, Vector2 Place)> all = [];
        foreach (var root in SceneObject.AllActive())
            if (root.Get<Selectable>() is var one && one && one!.Running && FreePlaceOf(one) is { } place) all.Add((one, place));
        if (leaving)
        {
            // Nobody who wants to leave taps something else beside that.
            var ways = all.Exists(one => Says(one.One, "leave")) ? ["leave"] : _waysOut;
            // Part of a name is enough here, in upper or lower case, while _elsewhere below asks
            // for the whole name.
            all.RemoveAll(one => !Array.Exists(ways, way => Says(one.One, way)));
        }

        if (_inFeed && !leaving) all.RemoveAll(one => _elsewhere.Contains(one.One.Object.Name));
        if (all.Count == 0)
        {
            // Still lets time pass, so that a screen that is loading gets on and the callers'
            // loops move forward.
            Do("nothing to tap", () => { });
            return;
        }

        var chosen = all[_random.Next(all.Count)];
        Do($"tap {chosen.One.Object.Name}", () => Input.Tap(chosen.Place));
    }

    static bool Says(Selectable one, string word) => one.Object.Name.Contains(word, StringComparison.OrdinalIgnoreCase);

    /// <summary>Its middle, or near its upper edge: what closes a dialog lies behind it. None when all is covered.</summary>
    static Vector2? FreePlaceOf(Selectable one)
    {
        if (one.Node is not RectNode rect) return null;
        var box = HitTest.ScreenBox(rect);
        foreach (var place in (ReadOnlySpan<Vector2>)[box.Center, box.Center with { Y = box.Y + 0.95f * box.Height }])
        {
            // What lies in front must lead to this very object, so a tap there cannot reach
            // another button that covers it. Places on or beyond the edge of the screen do not
            // count.
            if (place.X > 0 && place.Y > 0 && place.X < Screen.Width && place.Y < Screen.Height
                && Handlers.Nearest<Selectable>(HitTest.At(place, out _)) == one.Object) return place;
        }

        return null;
    }

    void Drag()
    {
        // Does not use Do, since time must pass between the touches: ten moves, one frame before
        // each, the last of them exactly at the end point.
        var (from, to) = (Anywhere(), Anywhere());
        _lastSteps.Add($"{Where}: drag");
        Input.Feed(TouchPhase.Began, from);
        for (var step = 1; step <= 10; step++)
        {
            Pass(1 / 60f);
            Input.Feed(TouchPhase.Moved, Vector2.Lerp(from, to, step / 10f));
        }

        Input.Feed(TouchPhase.Ended, to);
        Pass(StepSeconds);
    }

    void Say()
    {
        _said++;
        var text = _people.NextText();
        var field = PeopleWatch.Field;
        // A covered field is treated as none: the text is typed all the same, but nothing is
        // checked afterwards.
        if (field && FreePlaceOf(field) == null) field = null;
        Do($"type {text}", () =>
        {
            if (field) field.Activate();
            Input.Type(text);
            Input.Press(Key.Enter);
        });
        if (!field) return;
        // Waits at most 40 × 0.7 = 28 seconds. Halfway, after 14 seconds, the connection is
        // restored, so that a text held up by a trouble has the other half to arrive before
        // CheckSaid judges it.
        for (var tries = 0; tries < 40 && (SceneObject.First<DialogLoading>() || !_people.IsSaid(text, field)); tries++)
        {
            if (tries == 20) Connect();
            Pass(StepSeconds);
        }

        _people.CheckSaid(text, field);
    }

    void EnterFeed()
    {
        // Comes first, so that there is something new from others when the feed opens.
        _people.HaveOthersAct();
        var (name, open) = _people.Entrance();
        Do($"open {name}", open);
    }

    /// <summary>
    /// Call only while _cut is null, as Wander does. A second trouble would overwrite the handle of
    /// the first, which could then no longer be ended.
    /// </summary>
    void Cut()
    {
        _cuts++;
        var trouble = _troubles[_random.Next(_troubles.Length)];
        _lastSteps.Add($"{trouble}");
        _cut = _app.Server.Switches.Add(new("*", trouble));
        if (trouble == Outcome.Drop) _app.Server.Switches.Do("drop-socket");
    }

    /// <summary>
    /// Does nothing when no trouble is on, so callers need not ask first.
    /// </summary>
    void Connect()
    {
        if (_cut == null) return;
        _lastSteps.Add("online");
        _cut.Dispose();
        _cut = null;
    }

    /// <summary>By what a person would try: the back key, and whatever can be tapped.</summary>
    bool ReturnHome()
    {
        for (var tries = 0; tries < ReturnSteps; tries++)
        {
            if (AppBench.IsHome && !UIDialogManager.Instance.dialogPresent) return true;
            if (!DataManager.Instance.IsComplete && AppBench.Panels.GetCurrentPanelName()?.StartsWith("Login") == true)
            {
                // Signed out, or the account closed.
                Prefs.Delete(LocalDataStore.UserTokenKey);
                // Uses up one of the tries, so a sign-in that fails again and again still ends
                // with the loop.
                Restart();
                continue;
            }

            // The time of the program runs ahead of the time by which a group's film is counted down.
            if (tries > HastySteps) Thread.Sleep(150);
            // One third each: a tap on a way out, a tap on any button, the back key.
            if (_random.Next(3) > 0) TapSomething(leaving: _random.Next(2) == 0);
            else Do("back", () => Input.Press(Key.Escape));
        }

        Console.WriteLine($"{Where}, changing {AppBench.Panels.PanelChanging}, dialog {UIDialogManager.Instance.dialogPresent}, "
            + $"in front: {HitTest.At(new Vector2(Screen.Width / 2, Screen.Height / 2), out _).OrNull()?.Path}");
        Console.WriteLine("tried " + string.Join(", ", _lastSteps.TakeLast(ReturnSteps)));
        // Starts afresh, so that the next steps do not begin in the same dead end.
        Restart();
        return false;
    }

    /// <summary>What is the user's own is there again after a restart, and as it was shown before.</summary>
    void CompareOverRestart()
    {
        // Fetched anew and given time to arrive, so that an outdated number of coins is not taken
        // for a loss after the restart.
        DataManager.Instance.RefreshConsumablesCoinDiamond().Forget();
        Pass(SettlingSeconds);
        if (!AppBench.IsHome) return;
        _people.CheckCaptions();
        CheckBadges("before a restart");
        var (user, before) = (DataManager.Instance.userInfo?.id, Belongings());
        Restart();
        Pass(SettlingSeconds);
        var after = Belongings();
        // Compared only for the same user, since another account has other belongings.
        if (user == DataManager.Instance.userInfo?.id && before != after) Fault($"lost over a restart: {before} became {after}");
        CheckBadges("after a restart");
        // Half of the time the check ends here; otherwise it goes on to sign out, restart and sign
        // in again.
        if (!AppBench.IsHome || _random.Next(2) == 0) return;
        SignOut.Run().Forget();
        Pass(SettlingSeconds);
        Restart();
        Pass(SettlingSeconds);
        _people.SignInAgain();
        CheckBadges("after a new sign-in");
    }

    void CheckBadges(string when)
    {
        // Others may do something just now.
        for (var tries = 0; tries < 3; tries++)
        {
            // Each try asks the server again. Only a difference that is still there after the
            // third becomes a fault.
            var refresh = NoticeManager.Instance.RefreshNoticeCount();
            Loop.StepUntil(() => refresh.IsCompleted, PatienceSeconds);
            Pass(StepSeconds);
            if (_people.Unread() == "") return;
        }

        Fault($"{when}: {_people.Unread()}");
    }

    /// <summary>
    /// One text, so that two states compare with a plain != and a fault can print both.
    /// </summary>
    static string Belongings()
    {
        var account = DataManager.Instance;
        return $"{account.userInfo?.name}, {account.userCoin} coins, {account.userDiamond} diamonds, "
            + $"drafts {string.Join(' ', DraftDataManager.Instance.DraftDict.Keys)}";
    }

    void Restart()
    {
        // The new start must not meet a trouble left from before, so no cut outlasts a restart.
        Connect();
        _restarts++;
        _lastSteps.Add("restart");
        _app.Restart();
    }
}
