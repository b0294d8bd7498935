using System.Diagnostics;

namespace Lumo.Tools.Tests;

/// <summary>Short forms of the long runs in which programs are killed.</summary>
public class KillRunTests
{
    [Fact]
    public void DraftsAndPreferencesOutliveAProgramThatIsKilledWhileItSaves() => Run("kill", 3);

    [Fact]
    public void TheBooksAgreeAfterLostAnswersAndKilledServers() => Run("money", 500);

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
