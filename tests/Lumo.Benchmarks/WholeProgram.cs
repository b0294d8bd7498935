using System.Diagnostics;
using System.Globalization;
using Lumo.App.Panel;
using Lumo.Desktop;
using Lumo.Server;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>
/// The program as a person starts it, in a process of its own and on a data folder with a stored sign-in. That process
/// prints when each thing was there.
/// </summary>
static class WholeProgram
{
    const string InsideArgument = "inside", Outfit = "avatar/outfits/resident_1004.json";

    static readonly TimeSpan Patience = TimeSpan.FromSeconds(120);

    public static bool IsHome => UIPanelManager.Instance is { PanelChanging: false } panels
        && panels.GetCurrentPanelName() == UIPanelManager.mainPanel;

    /// <summary>Called inside: the process has got this far.</summary>
    public static void Note(string moment)
    {
        var since = (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalMilliseconds;
        Console.WriteLine(FormattableString.Invariant($"@{moment}|{since:0}|{ThreadClock.Milliseconds:0}"));
    }

    /// <summary>Whether this is a process that <see cref="Run"/> has started, which then runs until it has seen all.</summary>
    public static bool IsInside(string[] arguments, Func<Task> watch)
    {
        if (arguments is not [InsideArgument, var data]) return false;
        var watching = Task.CompletedTask;
        Loop.Post(() => watching = WatchAndQuit());
        DesktopRun.Run(
            Desktop.CommandLine.Parse(["--offscreen", "--language", "en", "--data", data]), CancellationToken.None);
        watching.GetAwaiter().GetResult();
        return true;

        async Task WatchAndQuit()
        {
            try
            {
                await watch();
            }
            finally
            {
                Loop.Quit();
            }
        }
    }

    /// <summary>Runs the benchmark of this name inside, and answers the median of each moment.</summary>
    public static List<Moment> Run(string name, int runs)
    {
        using var folder = new TempFolder();
        SignIn(folder["data"]);

        // The first one fills the caches of driver and system, as a person's first start does.
        Play(name, folder["data"]);
        return [.. Enumerable.Range(0, runs).SelectMany(_ => Play(name, folder["data"]))
            .GroupBy(moment => moment.Name, (moment, times) => new Moment(moment,
                Bench.Percentile([.. times.Select(time => time.Time)], 50),
                Bench.Percentile([.. times.Select(time => time.Work)], 50)))
            .OrderBy(moment => moment.Time)];
    }

    public static double Between(List<Moment> moments, string first, string last) => Find(moments, last).Time - Find(moments, first).Time;

    /// <summary>The processor time of the main thread is there to compare two versions on a busy machine.</summary>
    public static void Report(List<Moment> moments, string since)
    {
        var first = Find(moments, since);
        foreach (var (name, time, work) in moments.Where(moment => moment.Time > first.Time))
            Bench.Report($"{name}, main thread worked {work - first.Work:0} ms", time - first.Time, "ms");
    }

    /// <summary>One that was never noted is the start of the process.</summary>
    static Moment Find(List<Moment> moments, string name) => moments.Find(moment => moment.Name == name);

    static void SignIn(string data)
    {
        var server = LumoServer.StartAsync(new() { DataFolder = Path.Combine(data, "server") }).GetAwaiter().GetResult();
        var outfit = File.ReadAllText(Path.Combine(ContentFolders.Source, Outfit));
        var (id, token) = server.Switches.SignIn("13800000001", "Mira", outfit);
        server.StopAsync().GetAwaiter().GetResult();

        Profile.Prepare(data);
        Loop.Start(new() { Output = Output.None, Content = ContentFolders.Built, Data = data });
        Prefs.Set("UserAgreement", "1");
        Prefs.Set(LocalDataStore.UserIdKey, $"{id}");
        Prefs.Set(LocalDataStore.UserTokenKey, token);
        Prefs.Save();
        Loop.Stop();
    }

    static List<Moment> Play(string name, string data)
    {
        var start = new ProcessStartInfo("dotnet", [typeof(WholeProgram).Assembly.Location, name, InsideArgument, data])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        using var process = Process.Start(start)!;
        var (output, errors) = (process.StandardOutput.ReadToEndAsync(), process.StandardError.ReadToEndAsync());
        if (!process.WaitForExit(Patience)) process.Kill();
        process.WaitForExit();
        if (process.ExitCode != 0)
            throw new InvalidOperationException($"The program has failed.\n{output.Result}{errors.Result}");
        return [.. output.Result.Split('\n').Where(line => line.StartsWith('@')).Select(Moment.Parse)];
    }

    /// <summary>Milliseconds since the process began, and those of processor time of its main thread.</summary>
    public readonly record struct Moment(string Name, double Time, double Work)
    {
        public static Moment Parse(string line)
        {
            var parts = line[1..].Split('|');
            return new(parts[0], Number(parts[1]), Number(parts[2]));

            static double Number(string text) => double.Parse(text, CultureInfo.InvariantCulture);
        }
    }
}
