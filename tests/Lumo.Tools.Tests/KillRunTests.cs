using System.Diagnostics;

namespace Lumo.Tools.Tests;

/// <summary>Short forms of the long runs in which programs are killed.</summary>
public class KillRunTests
{
    [Fact]
    public void Drafts_and_preferences_outlive_a_program_that_is_killed_while_it_saves() => Run("kill", 3);

    [Fact]
    public void The_books_agree_after_lost_answers_and_killed_servers() => Run("money", 500);

    static void Run(string name, int times)
    {
        var own = new DirectoryInfo(System.AppContext.BaseDirectory);
        var program = Path.Combine(own.Parent!.Parent!.FullName, "Lumo.Benchmarks", own.Name, "Lumo.Benchmarks.dll");

        using var run = Process.Start(
            new ProcessStartInfo("dotnet", [program, name, $"{times}"]) { RedirectStandardOutput = true })!;
        var report = run.StandardOutput.ReadToEnd();
        run.WaitForExit();

        Assert.True(run.ExitCode == 0, report);
    }
}
