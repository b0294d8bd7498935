/*
 * Starts the built program as separate processes and judges it by its exit code, its error output
 * and the files it leaves. Start runs it in a temporary folder without a display and notes it for
 * Dispose; End waits for it and collects what it said. The option parser is tested directly,
 * without a process.
 */
using System.Diagnostics;
using Lumo.Desktop;

namespace Lumo.Client.Tests;

/// <summary>The built program, started as a person starts it.</summary>
public sealed class DesktopTests : IDisposable
{
    static readonly TimeSpan Patience = TimeSpan.FromMinutes(2);

    readonly TempFolder _folder = new();
    readonly List<Process> _started = [];

    public void Dispose()
    {
        // The programs must be gone before their working folder is deleted. Killing one that has
        // already ended does no harm.
        foreach (var program in _started)
        {
            program.Kill();
            program.WaitForExit();
            program.Dispose();
        }
        _folder.Dispose();
    }

    [Fact]
    public void A_second_program_joins_the_first_and_a_signal_ends_the_first_in_order()
    {
        var first = Start("--offscreen", "--data", "data");
        var endpoints = _folder["data/server/endpoints.json"];
        // Waits for the server's file, or stops early if the program has ended, so that a failed
        // start does not cost the full two minutes.
        Assert.True(SpinWait.SpinUntil(() => File.Exists(endpoints) || first.HasExited, Patience));

        _folder.Write("tour.txt", "picture first");
        var (code, said) = End(Start("--offscreen", "--data", "data", "--script", "tour.txt", "--pictures", "out"));
        Assert.True(code == 0, said);
        Assert.Contains("already running", said);
        Assert.True(File.Exists(_folder["out/first.png"]));
        Assert.True(Directory.Exists(_folder["data/profile-2/bundles"]));

        // Process.Kill would end the program at once with no chance to clean up, so the shell
        // sends TERM. Exit code 0 shows that it closed in order.
        Process.Start("/bin/sh", ["-c", $"kill -TERM {first.Id}"]).WaitForExit();
        Assert.Equal(0, End(first).Code);
    }

    [Theory]
    [InlineData("--data data", "no display")]
    [InlineData("--offscreen --data /dev/null/data", "cannot be written")]
    [InlineData("--offscreen --server 127.0.0.1:1", "No server answers at 127.0.0.1:1")]
    [InlineData("--offscreen --script bad.txt", "bad.txt:2: juggle")]
    public void What_cannot_work_ends_with_words(string arguments, string reason)
    {
        _folder.Write("bad.txt", "# A verb that nobody knows\njuggle");
        var (code, said) = End(Start(arguments.Split(' ')));

        Assert.Equal(1, code);
        Assert.Contains(reason, said);
        Assert.DoesNotContain("Unhandled exception", said);
    }

    [Fact]
    public void Options_take_both_forms_and_the_rest_are_settings()
    {
        // The first equals sign ends the name, so the path keeps its own. Settings come out in the
        // form with the sign, whichever was used.
        var command = CommandLine.Parse(["--region", "oversea", "--data=/tmp/a=b", "--window.height=900"]);

        Assert.Equal("/tmp/a=b", command.Data);
        Assert.Equal(["--region=oversea", "--window.height=900"], command.Settings);
        // Refused are unknown values, a missing or empty value, an option where a value belongs, a
        // misspelt option and a stray word.
        Assert.All((string[])["--region moon", "--language fr", "--data", "--data=", "--script --offscreen", "--ofscreen", "file.txt"],
            wrong => Assert.Throws<StartFailure>(() => CommandLine.Parse(wrong.Split(' '))));
    }

    Process Start(params string[] arguments)
    {
        // Null removes DISPLAY from the environment. With the other two settings no window can
        // open even on a desktop machine, which the "no display" case needs.
        var start = new ProcessStartInfo("dotnet", [typeof(CommandLine).Assembly.Location, .. arguments])
        {
            WorkingDirectory = _folder.Path,
            RedirectStandardError = true,
            Environment = { ["DISPLAY"] = null, ["WAYLAND_DISPLAY"] = "none", ["SDL_VIDEO_DRIVER"] = "x11" },
        };
        _started.Add(Process.Start(start)!);
        return _started[^1];
    }

    static (int Code, string Said) End(Process program)
    {
        // Reading starts before the wait, since a program that fills the error pipe would
        // otherwise block and never end.
        var said = program.StandardError.ReadToEndAsync();
        Assert.True(program.WaitForExit(Patience), "The program does not end.");
        return (program.ExitCode, said.Result);
    }
}
