/*
 * Hands the arguments after a run's name to that run and turns its answer into the exit code: 0
 * for good, 1 for bad, 2 with the usage if no name fits; "small" goes to BenchmarkDotNet instead.
 */
using BenchmarkDotNet.Running;
using Lumo.Benchmarks;

var assembly = typeof(ITimedRun).Assembly;
// Activator needs a constructor without parameters on each of these classes.
var runs = assembly.GetTypes().Where(type => type.IsClass && type.IsAssignableTo(typeof(ITimedRun)))
    .Select(type => (ITimedRun)Activator.CreateInstance(type)!).OrderBy(run => run.Name).ToList();

if (args is ["small", .. var options])
{
    BenchmarkSwitcher.FromAssembly(assembly)
        .Run(options.Length > 0 ? options : ["--filter", "*", "--inProcess", "--job", "short"]);
    return 0;
}

if (runs.Find(run => run.Name == args.FirstOrDefault()) is { } chosen) return chosen.Run(args[1..]) ? 0 : 1;

Console.WriteLine("Usage: Lumo.Benchmarks NAME, while nothing else runs");
foreach (var run in runs) Console.WriteLine($"  {run.Name,-10} {run.About}");
Console.WriteLine($"  {"small",-10} single operations; takes the options of BenchmarkDotNet, "
    + "such as --filter '*Text*' --inProcess");
return 2;
