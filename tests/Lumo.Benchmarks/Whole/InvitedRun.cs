using Lumo.App;
using Lumo.App.Panel;
using Lumo.Character;
using Lumo.Desktop;
using Lumo.Server.Residents;
using Lumo.Server.World;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>
/// Friends invite the user to shoot and into the world, on every page of "tests/scripts/tour" in turn. Each time the user
/// accepts, stands beside them, and finds home as it was.
/// </summary>
sealed class InvitedRun : ITimedRun
{
    const double Patience = 45;

    /// <summary>Seconds after which the same friend may invite somebody again, and a little more.</summary>
    const double Pause = 11;

    /// <summary>Metres that an avatar may be moved by those who come near it.</summary>
    const float Near = 1;

    /// <summary>Between two lines of a tour: nobody taps in the moment in which something has closed.</summary>
    const string Rest = "\nwait 0.3\n";

    /// <summary>The kinds, and where they lead.</summary>
    static readonly Dictionary<string, string> Invitations = new()
    {
        ["invite-room"] = ScreenName.FreedomShootInviteChooseLocalPanel, ["invite-world"] = ScreenName.WorldMainPanel,
    };

    readonly BackendVerb _actions = new();
    AppBench _app;
    ScriptDriver _driver;
    string? _pictures;
    Vector3 _arrival;
    double _invitedAt = -Pause;
    int _calls, _missed, _faults;

    public string Name => "invited";

    public string About => "invitations accepted on every page of the tours; takes names of tours and of their pictures, "
        + "\"invite-room\" and \"invite-world\" for these kinds instead of one after the other, and a folder for pictures";

    public bool Run(string[] arguments)
    {
        _pictures = arguments.FirstOrDefault(argument => argument.Contains('/'));
        using var app = _app = new AppBench(Output.Offscreen);
        _actions.Take(app.Server);
        _driver = NewDriver();
        app.Server.Backend.Area<Travel>().Entering += (_, visitor, place) =>
        {
            if (visitor is not Companion) _arrival = place.Position;
        };
        var tours = Directory.GetFiles(Path.Combine(Repository.Root, "tests", "scripts", "tour"), "*.txt").Order();
        foreach (var tour in Named(tours, tour => Path.GetFileNameWithoutExtension(tour)))
        {
            foreach (var moment in Named(Walk(tour), moment => moment.Name))
            {
                var kinds = Invitations.Keys.Where(arguments.Contains).ToList();
                if (kinds.Count == 0) kinds = [Invitations.Keys.ElementAt(_calls % Invitations.Count)];
                foreach (var kind in kinds) Call(moment, kind);
            }
        }

        Bench.Report("invitations", _calls - _missed, "");
        Bench.Report("pages that were not reached again", _missed, "");
        return Bench.Report("faults", _faults, "", limit: 0);

        // Those that the arguments name, or else all.
        List<T> Named<T>(IEnumerable<T> all, Func<T, string> name)
        {
            var named = all.Where(one => arguments.Contains(name(one))).ToList();
            return named.Count > 0 ? named : [.. all];
        }
    }

    /// <summary>Plays a tour once. Answers the shortest way to each of its pictures: what was closed again is left out.</summary>
    List<Moment> Walk(string tour)
    {
        ForgetVisits();
        var (moments, before, way) = (new List<Moment>(), new List<string>(), new List<string>());
        Dictionary<string, List<string>> ways = [];
        List<string> shown = [];
        foreach (var line in File.ReadLines(tour).Where(line => !line.StartsWith("patience")))
        {
            if (line.StartsWith("picture "))
            {
                moments.Add(new($"{line["picture ".Length..]}", [.. way], [.. before]));
                continue;
            }

            before.Add(line);
            try
            {
                _driver.Run(line + Rest);
            }
            catch (ScriptException fault)
            {
                Blame($"tour-{before.Count}", fault);
                return moments;
            }

            way = [.. way, line];
            Loop.StepUntil(() => !AppBench.Panels.PanelChanging);
            var now = Layers.Names;
            if (now.SequenceEqual(shown)) continue;

            // The same screen may also open by another button, and then shows something else.
            if (now.Count <= shown.Count && ways.TryGetValue(string.Join(' ', now), out var known)) way = known;
            ways[string.Join(' ', now)] = way;
            shown = now;
        }

        _driver.Run("home");
        return moments;
    }

    void Call(Moment moment, string kind)
    {
        var name = $"{moment.Name}-{kind}";
        _calls++;
        try
        {
            _driver.Run("home\nremember");
            if (!Reaches(moment)) return;
            var films = SceneObject.Find("pauseButton") || SceneObject.Find("pauseButtonSingle");
            Loop.StepUntil(() => Clock.Real > _invitedAt + Pause, Pause);
            _invitedAt = Clock.Real;
            _driver.Run($"""
                called
                backend {kind}
                wait UINotificationRoot/acceptButton
                tap UINotificationRoot/acceptButton
                come {Invitations[kind]}
                together
                {(kind == "invite-world" ? "placed" : "")}
                picture {name}
                home
                unchanged {(films ? 1 : 0)}
                """);
            Console.WriteLine(name);
        }
        catch (ScriptException fault)
        {
            Blame(name, fault);
        }
    }

    /// <summary>The program may be broken from here on, and starts anew.</summary>
    void Blame(string name, ScriptException fault)
    {
        _faults++;
        Console.WriteLine($"{name}: FAULT {fault.Message}, on {string.Join(' ', Layers.Names)}");
        _driver.Run($"picture {name}-fault");
        _app.Restart();
        _driver = NewDriver();
        _driver.Run("home");
    }

    /// <summary>
    /// Where the short way leads nowhere, something on the long one has been needed. That may fail, too, where a visit before
    /// has left something behind that the tour would have tidied up.
    /// </summary>
    bool Reaches(Moment moment)
    {
        List<string> faults = [];
        foreach (var way in new[] { moment.Way, moment.Tour })
        {
            ForgetVisits();
            try
            {
                _driver.Run($"home\n{string.Join(Rest, way)}");
                return true;
            }
            catch (ScriptException fault)
            {
                faults.Add(fault.Message);
            }
        }

        _missed++;
        Console.WriteLine($"{moment.Name}: not reached again: {string.Join("; ", faults)}");
        return false;
    }

    /// <summary>The tours close what a page explains at the first visit only.</summary>
    static void ForgetVisits() => Prefs.Delete(DraftPanel.VisitedKey);

    ScriptDriver NewDriver()
    {
        var driver = new ScriptDriver { Patience = Patience, PictureFolder = _pictures };
        _actions.AddTo(driver);
        WorldVerbs.AddTo(driver);
        CalledVerbs.AddTo(driver);
        driver.AddVerb("placed", _ => driver.Until(() => WhyNotPlaced(CharacterManager.Instance.GetController()!.Node.Position)));
        return driver;
    }

    /// <summary>The server knows where there is room beside the friend.</summary>
    string? WhyNotPlaced(Vector3 place) =>
        Vector3.Distance(place, _arrival) < Near ? null : $"the avatar stands at {place} and not at {_arrival}";

    /// <summary>A picture of a tour.</summary>
    /// <param name="Way">The lines that lead there.</param>
    /// <param name="Tour">All lines before it.</param>
    sealed record Moment(string Name, List<string> Way, List<string> Tour);
}
