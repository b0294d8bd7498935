using System.Collections.Concurrent;
using System.Diagnostics;
using Lumo.Desktop;
using Lumo.Server;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>A backend without residents, and real programs that play scripts on it.</summary>
sealed class RealPrograms : IDisposable
{
    /// <param name="clock">Of the backend.</param>
    public RealPrograms(TimeProvider? clock = null)
    {
        var options = new ServerOptions { DataFolder = Temp["server"], Residents = ResidentMode.Off };
        options.Clock = clock ?? options.Clock;

        // Whose time runs faster asks for more.
        if (clock != null) options.RequestRate = int.MaxValue;
        Server = LumoServer.StartAsync(options).GetAwaiter().GetResult();
    }

    public TempFolder Temp { get; } = new();

    public LumoServer Server { get; }

    /// <summary>Somebody with a name and an avatar, and the data folder of the program in which they are signed in.</summary>
    public (string Data, long User) SignIn(int number, string name = "Mira")
    {
        var data = Temp[$"data-{number}"];
        return (data, SignedIn.Prepare(Server, data, PhoneOf(number), $"{name}{number}"));
    }

    public static string PhoneOf(int number) => $"{13800000100 + number}";

    public RealProgram Start(string data, string script, params string[] options) =>
        new(Arguments(data, script, ["--offscreen", .. options]));

    /// <summary>With a window, and so with sound.</summary>
    /// <param name="surroundings">Variables, such as those that name its sound devices.</param>
    public RealProgram StartWithWindow(string data, string script, Dictionary<string, string> surroundings, params string[] options) =>
        new(Arguments(data, script, options), surroundings);

    string[] Arguments(string data, string script, string[] options) =>
    [
        typeof(Profile).Assembly.Location, "--data", data, "--language", "en",
        "--server", $"{Server.Endpoints.Http}", "--script", Temp.Write($"{Guid.NewGuid():N}.txt", script), .. options
    ];

    public void Dispose()
    {
        Server.StopAsync().GetAwaiter().GetResult();
        Temp.Dispose();
    }
}

/// <summary>One of them.</summary>
sealed class RealProgram : IDisposable
{
    const int Second = 1000;

    static readonly TimeSpan Patience = TimeSpan.FromMinutes(8);

    readonly Process _process;

    public RealProgram(string[] arguments, Dictionary<string, string>? surroundings = null)
    {
        var start = new ProcessStartInfo("dotnet", arguments) { RedirectStandardError = true };
        foreach (var (name, value) in surroundings ?? []) start.Environment[name] = value;
        _process = Process.Start(start)!;
        _process.ErrorDataReceived += (_, line) =>
        {
            if (!string.IsNullOrEmpty(line.Data)) Said.Enqueue(line.Data);
        };
        _process.BeginErrorReadLine();
    }

    public ConcurrentQueue<string> Said { get; } = [];

    public string LastWord => Said.LastOrDefault("");

    public bool HasExited => _process.HasExited;

    /// <summary>Whether it has played its script to the end.</summary>
    public bool End()
    {
        if (!_process.WaitForExit(Patience)) _process.Kill();
        return _process.WaitForExit(Second) && _process.ExitCode == 0;
    }

    public void Kill()
    {
        _process.Kill();
        _process.WaitForExit();
    }

    public void Dispose()
    {
        if (!HasExited) Kill();
        _process.Dispose();
    }
}
