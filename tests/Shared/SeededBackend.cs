using Lumo.Server;

namespace Lumo.Client.Tests;

/// <summary>Backend data that is migrated and seeded once a run; each test gets a copy.</summary>
static class SeededBackend
{
    static readonly Lazy<string> Original = new(Seed);

    public static ServerOptions CopyTo(string folder)
    {
        foreach (var file in Directory.EnumerateFiles(Original.Value, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(folder, Path.GetRelativePath(Original.Value, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
        return OptionsFor(folder);
    }

    static ServerOptions OptionsFor(string folder) => new()
    {
        DataFolder = folder,
        Residents = ResidentMode.Off,

        // Frame time runs several times as fast as real time, which the limit counts.
        RequestRate = int.MaxValue,
        Bind = $"{TestPorts.Address}",
        HttpPort = TestPorts.Next(),
        WorldPort = TestPorts.Next(),
        RoomPort = TestPorts.Next(),
    };

    static string Seed()
    {
        var folder = new TempFolder();
        AppDomain.CurrentDomain.ProcessExit += (_, _) => folder.Dispose();
        LumoServer.StartAsync(OptionsFor(folder.Path)).GetAwaiter().GetResult().StopAsync().GetAwaiter().GetResult();
        return folder.Path;
    }
}
