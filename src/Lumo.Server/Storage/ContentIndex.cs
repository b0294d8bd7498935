using System.Text.Json;
using Lumo.Server.Hosting;

namespace Lumo.Server.Storage;

/// <summary>Follows <c>index.json</c>, which the content build writes last.</summary>
internal sealed class ContentIndex(string folder, ServerLog log)
{
    /// <summary>The stamp until content has been built: the earliest that a client takes.</summary>
    const long FirstStamp = 1_600_000_000_000;

    volatile Reading _last = new(default, FirstStamp, 0);

    /// <summary>Set by a developer: makes clients check all their files again.</summary>
    public long ForcedStamp { get; set; }

    /// <summary>When content last changed, in Unix milliseconds; the heartbeat carries it.</summary>
    public long Stamp => Math.Max(Current().Stamp, ForcedStamp);

    public int ManifestVersion => Current().ManifestVersion;

    Reading Current()
    {
        var file = new FileInfo(Path.Combine(folder, "index.json"));
        if (!file.Exists || file.LastWriteTimeUtc == _last.Written) return _last;

        try
        {
            using var index = JsonDocument.Parse(File.ReadAllBytes(file.FullName));
            var stamp = index.RootElement.GetProperty("stamp").GetInt64();
            var manifestVersion = index.RootElement.GetProperty("manifestVersion").GetInt32();
            return _last = new(file.LastWriteTimeUtc, stamp, manifestVersion);
        }
        catch (Exception failure) when (failure is IOException or JsonException or KeyNotFoundException
                                            or InvalidOperationException or FormatException)
        {
            log.Write($"{file.FullName} cannot be read: {failure.Message}");
            return _last = _last with { Written = file.LastWriteTimeUtc };
        }
    }

    sealed record Reading(DateTime Written, long Stamp, int ManifestVersion);
}
