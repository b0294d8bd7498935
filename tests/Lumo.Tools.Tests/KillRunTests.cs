using System.Diagnostics;

namespace Lumo.Tools.Tests;

public class KillRunTests
{
    [Fact]
    public void DraftsAndPreferencesOutliveAProgramThatIsKilledWhileItSaves()
    {
        var own = new DirectoryInfo(System.AppContext.BaseDirectory);
        var program = Path.Combine(own.Parent!.Parent!.FullName, "Lumo.Benchmarks", own.Name, "Lumo.Benchmarks.dll");

        using var run = Process.Start(
            new ProcessStartInfo("dotnet", [program, "kill", "3"]) { RedirectStandardOutput = true })!;
        var report = run.StandardOutput.ReadToEnd();
        run.WaitForExit();

        Assert.True(run.ExitCode == 0, report);
    }
}
