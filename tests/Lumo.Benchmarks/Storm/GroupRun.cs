namespace Lumo.Benchmarks;

/// <summary>Several people in the shared world play one script, as <see cref="Group"/> says.</summary>
sealed class GroupRun : ITimedRun
{
    public string Name => "group";

    public string About => "several programs that play one script in the shared world; takes the script, and a folder for pictures";

    public bool Run(string[] arguments)
    {
        var script = File.ReadAllText(arguments[0]);
        using var group = new Group(script, arguments.ElementAtOrDefault(1));
        group.Play(script);
        return Bench.Report("faults", group.Faults, "", limit: 0);
    }
}
