namespace Lumo.Benchmarks;

/// <summary>
/// One account does what it should not, beside an ordinary person, whose answers may take half a second longer than
/// before. Nobody may be refused or cut off.
/// </summary>
sealed class AttackRun : ITimedRun
{
    const double MostLonger = 500;

    static readonly TimeSpan WarmUp = TimeSpan.FromSeconds(6), Before = TimeSpan.FromSeconds(8), After = TimeSpan.FromSeconds(5);

    public string Name => "attack";

    public string About => "what one account may do to everybody else; takes names of attacks";

    public bool Run(string[] arguments)
    {
        var attacks = typeof(Attack).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(Attack)))
            .Where(type => arguments.Length == 0 || arguments.Contains(type.Name, StringComparer.OrdinalIgnoreCase))
            .OrderBy(type => type.Name).Select(type => (Attack)Activator.CreateInstance(type)!).ToList();
        return attacks.Count(attack => !SufferAsync(attack).GetAwaiter().GetResult()) == 0 && attacks.Count > 0;
    }

    static async Task<bool> SufferAsync(Attack attack)
    {
        Console.WriteLine($"{attack.GetType().Name}: {attack.About}");
        using var backend = new AttackedBackend(attack.WantsSmallDisk);
        await attack.PrepareAsync(backend);
        using var bystander = await Bystander.ArriveAsync(backend);
        using CancellationTokenSource life = new(), attacking = new();
        foreach (var habit in bystander.Habits) _ = habit.LiveAsync(life.Token);
        await Task.Delay(WarmUp);
        Worst();
        await Task.Delay(Before);
        var before = Worst();

        attacking.CancelAfter(attack.Length);
        var striking = attack.StrikeAsync(backend, attacking.Token);
        await Task.Delay(attack.Length + After);
        var during = Worst();
        await life.CancelAsync();

        var isKept = true;
        foreach (var (habit, usual, worst) in bystander.Habits.Zip(before, during))
        {
            isKept &= Bench.Report($"  {habit.Name}", worst, "ms", Math.Round(usual + MostLonger));
            isKept &= habit.Faults.Count == 0;
            foreach (var fault in habit.Faults.Distinct().Take(3)) Console.WriteLine($"    {fault}");
        }

        Bench.Report("  memory of the backend", backend.Megabytes, "MB");
        if (striking.Exception?.InnerException is { } end) Console.WriteLine($"  the attacker's end: {end.Message}");
        foreach (var line in backend.Said.Distinct().Take(5)) Console.WriteLine($"  log: {line}");
        return Bench.Report("  people cut off", bystander.IsCutOff ? 1 : 0, "", limit: 0) && isKept;

        double[] Worst() => [.. bystander.Habits.Select(habit => habit.TakeWorstMilliseconds())];
    }
}
