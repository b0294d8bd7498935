namespace Lumo.Benchmarks;

/// <summary>
/// Feeds the real client damaged input. It fails on an exception, on a hang, and on memory that is kept.
/// </summary>
sealed class FuzzRun : ITimedRun
{
    const int MostKeptMegabytes = 32;

    static readonly (string Name, Func<string, Random, int, bool> Try)[] Targets =
    [
        ("frames", (what, random, count) => Survives(what, Client, client => FrameFuzz.Feed(client, random, count))),
        ("replies", (what, random, count) => Survives(what, Client, client => ReplyFuzz.Feed(client, random, count))),
        ("links", (what, random, count) => Survives(what, Client, _ => LinkFuzz.Feed(random, count))),
        ("people", (what, random, count) => Survives(what, () => new PeopleFuzz(Plaza()), people => people.Feed(random, count))),
        ("avatars", (what, random, count) => Survives(what, Plaza, plaza => AvatarFuzz.Feed(plaza, random, count))),
    ];

    public string Name => "fuzz";

    public string About => "[COUNT [SEED [KIND]]]: malformed input, 100,000 of each kind";

    public bool Run(string[] arguments)
    {
        var count = int.Parse(arguments.ElementAtOrDefault(0) ?? "100000");
        var seed = int.Parse(arguments.ElementAtOrDefault(1) ?? "1");
        var chosen = Targets.Where(target => target.Name == (arguments.ElementAtOrDefault(2) ?? target.Name));
        return chosen.Count(target => !target.Try($"{count} {target.Name}", new(seed), count)) == 0;
    }

    static ClientBench Client() => new();

    static PlazaBench Plaza() => new(Output.None, options => options.RequestRate = int.MaxValue);

    static bool Survives<T>(string what, Func<T> open, Action<T> feed) where T : IDisposable
    {
        using var bench = open();
        var (warnings, faults, before) = (0, 0, GC.GetTotalMemory(forceFullCollection: true));
        EngineLog.Written += Count;
        feed(bench);
        EngineLog.Written -= Count;

        var kept = (GC.GetTotalMemory(forceFullCollection: true) - before) / 1e6;
        Bench.Report($"{what}: warnings, without repeats", warnings, "");
        return Bench.Report($"{what}: exceptions", faults, "", 0)
            & Bench.Report($"{what}: memory kept", kept, "MB", MostKeptMegabytes);

        void Count(LogKind kind, string text)
        {
            if (kind == LogKind.Warning) Interlocked.Increment(ref warnings);
            if (kind == LogKind.Exception && Interlocked.Increment(ref faults) <= 10) Console.WriteLine(text);
        }
    }
}
