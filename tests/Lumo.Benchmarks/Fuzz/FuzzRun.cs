namespace Lumo.Benchmarks;

/// <summary>
/// Feeds the real client damaged input. It fails on an exception, on a hang, and on memory that is kept.
/// </summary>
sealed class FuzzRun : ITimedRun
{
    const int MostKeptMegabytes = 32;

    static readonly (string Name, Action<ClientBench, Random, int> Feed)[] Targets =
    [
        ("frames", FrameFuzz.Feed),
        ("replies", ReplyFuzz.Feed),
        ("links", LinkFuzz.Feed),
    ];

    public string Name => "fuzz";

    public string About => "[COUNT [SEED [KIND]]]: malformed input, 100,000 of each kind";

    public bool Run(string[] arguments)
    {
        var count = int.Parse(arguments.ElementAtOrDefault(0) ?? "100000");
        var seed = int.Parse(arguments.ElementAtOrDefault(1) ?? "1");
        var chosen = Targets.Where(target => target.Name == (arguments.ElementAtOrDefault(2) ?? target.Name));
        return chosen.Count(target =>
            !Survives($"{count} {target.Name}", client => target.Feed(client, new(seed), count))) == 0;
    }

    static bool Survives(string what, Action<ClientBench> feed)
    {
        using var client = new ClientBench();
        var (warnings, faults, before) = (0, 0, GC.GetTotalMemory(forceFullCollection: true));
        EngineLog.Written += Count;
        feed(client);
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
