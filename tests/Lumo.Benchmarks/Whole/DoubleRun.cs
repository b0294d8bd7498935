using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.Desktop;
using Lumo.Server.Data;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>
/// Plays "tests/scripts/double.txt" and the scripts in "tour" beside it, first as they are, and then with a double click
/// for each tap, in several paces. After each tap the same must be open, and the backend must have stored the same.
/// </summary>
sealed class DoubleRun : ITimedRun
{
    const double Patience = 60, Rest = 1;

    /// <summary>These tables say who looked at what, and what residents are going to do.</summary>
    const string Passing = "'agenda', 'post_seen', 'post_view', 'feed_round', 'session', 'whereabouts', 'upload', 'object', 'storage_key'";

    /// <summary>Seconds between the halves.</summary>
    static readonly double[] Paces = [0.05, 0.15, 0.25, 0.4];

    readonly BackendVerb _actions = new();
    readonly List<string> _faults = [];
    int _clicks;

    public string Name => "double";

    public string About => "a double click does what one click does, wherever the tours tap; takes their names, and a number of rounds";

    public bool Run(string[] arguments)
    {
        var names = arguments.ToList();
        var rounds = Paces.Length;
        names.RemoveAll(name => int.TryParse(name, out var number) && (rounds = number) > 0);
        var scripts = Path.Combine(Repository.Root, "tests", "scripts");
        var tours = Directory.GetFiles(Path.Combine(scripts, "tour"), "*.txt").Order().Append(Path.Combine(scripts, "double.txt"))
            .Where(tour => names.Count == 0 || names.Contains(Path.GetFileNameWithoutExtension(tour))).ToList();
        foreach (var tour in tours)
        {
            var single = Play(tour, null);
            for (var first = 0; first < rounds; first++) Compare(tour, single, Play(tour, first), first);
        }

        Console.WriteLine($"{_clicks} double clicks");
        foreach (var fault in _faults) Console.WriteLine($"FAULT {fault}");
        return _faults.Count == 0;
    }

    /// <summary>Taps at a bare place are for stickers, which a double click selects and opens.</summary>
    static bool IsTap(string line) => line.StartsWith("tap ") && !char.IsDigit(line[4]);

    static double Pace(int line, int first) => Paces[(line + first) % Paces.Length];

    void Compare(string tour, Dictionary<int, string[]> single, Dictionary<int, string[]> twice, int first)
    {
        _clicks += twice.Count;
        var lines = File.ReadAllLines(tour);
        foreach (var (line, state) in twice)
        {
            // Single clicks that got less far have their fault already.
            if (!single.TryGetValue(line, out var expected) || state.SequenceEqual(expected)) continue;
            _faults.Add($"{Path.GetFileName(tour)}:{line + 1}: {lines[line]}, {Pace(line, first)} s: "
                + $"{string.Join(", ", expected.Except(state))} -> {string.Join(", ", state.Except(expected))}");
            return;
        }
    }

    /// <summary>On fresh data, so that each time begins alike. Answers what each tap has led to, by its line.</summary>
    /// <param name="first">Of the paces; none: single clicks.</param>
    Dictionary<int, string[]> Play(string tour, int? first)
    {
        using var app = new AppBench(Output.None);
        app.Server.Backend.Db.Write(sql => sql.Run(
            "INSERT INTO block (account, target, at) SELECT ?1, id, 0 FROM account WHERE id BETWEEN 1020 AND 1023",
            DataManager.Instance.userInfo!.id));
        _actions.Take(app.Server);
        var driver = new ScriptDriver { Patience = Patience };
        _actions.AddTo(driver);
        WorldVerbs.AddTo(driver);
        driver.AddVerb("picture", line => line.Rest());
        var states = new Dictionary<int, string[]>();
        driver.AddVerb("note", async line =>
        {
            await Wait.Seconds(Rest);
            await driver.Until(BackRun.WhyNotAtRest);
            states[(int)line.Number("the line")] = [.. Layers.Names, .. app.Server.Backend.Db.Read(Stored)];
        });
        try
        {
            driver.Run(WithNotes(File.ReadAllLines(tour), first));
        }
        catch (ScriptException e)
        {
            _faults.Add($"{Path.GetFileName(tour)}, {(first == null ? "single" : "double")} clicks: {e.Message}");
        }

        return states;
    }

    /// <summary>What a tap has led to is there when the script has waited for it.</summary>
    static string WithNotes(string[] lines, int? first)
    {
        List<string> script = [];
        int? tap = null;
        for (var i = 0; i < lines.Length; i++)
        {
            var waits = lines[i].StartsWith("wait") || lines[i].StartsWith("picture");
            if (!waits && tap != null)
            {
                script.Add($"note {tap}");
                tap = null;
            }

            if (IsTap(lines[i])) tap = i;
            script.Add(tap == i && first is { } pace ? $"double{lines[i][3..]} {Pace(i, pace)}" : lines[i]);
        }

        return string.Join('\n', script);
    }

    /// <summary>How many rows each table has.</summary>
    static List<string> Stored(Sql sql) =>
    [
        .. sql.Rows($"SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT IN ({Passing})", row => row.GetString(0))
            .Select(table => $"{table} {sql.Number($"SELECT count(*) FROM {table}")}")
    ];
}
