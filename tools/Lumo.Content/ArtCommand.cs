using System.ComponentModel;
using System.Diagnostics;

namespace Lumo.Content;

/// <summary>Runs one generator of content/art: NAME.py, or build.py in the folder NAME.</summary>
static class ArtCommand
{
    /// <summary>What to type for it.</summary>
    public static string Line(string arguments) => $"dotnet run --project tools/Lumo.Content -- art {arguments}";

    /// <summary>The first argument names the generator, which gets the others. Answers the exit code.</summary>
    public static int Run(string folder, string[] arguments)
    {
        var generators = Directory.EnumerateFileSystemEntries(folder)
            .Select(entry => (Name: Path.GetFileNameWithoutExtension(entry), Script: ScriptOf(entry)))
            .Where(generator => generator.Script.EndsWith(".py") && File.Exists(generator.Script))
            .ToDictionary();
        if (arguments is not [var name, .. var rest] || !generators.TryGetValue(name, out var script))
        {
            Console.Error.WriteLine($"Name one generator: {string.Join(", ", generators.Keys.Order())}.");
            return 2;
        }

        // The system's own Python has the libraries that its packages install; another one may come first on the path.
        var python = Environment.GetEnvironmentVariable("PYTHON")
            ?? (File.Exists("/usr/bin/python3") ? "/usr/bin/python3" : "python3");
        try
        {
            if (Play(python, "-c", "import importlib.util; exit(not importlib.util.find_spec('numpy'))") != 0)
            {
                Console.Error.WriteLine($"The generators need numpy for {python}, the package python3-numpy.");
                return 1;
            }

            return Play(python, [script, .. rest]);
        }
        catch (Win32Exception e)
        {
            Console.Error.WriteLine($"{python} cannot be started: {e.Message}");
            return 1;
        }
    }

    static int Play(string python, params string[] arguments)
    {
        using var process = Process.Start(python, arguments);
        process.WaitForExit();
        return process.ExitCode;
    }

    static string ScriptOf(string entry) => Directory.Exists(entry) ? Path.Combine(entry, "build.py") : entry;
}
