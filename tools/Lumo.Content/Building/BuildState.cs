using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;

namespace Lumo.Content.Building;

/// <summary>
/// What the last build knew: for each input the hash of its bytes, for each output the hash of what it was made from.
/// An entry counts only while its file has the same time and size. Any thread.
/// </summary>
sealed class BuildState
{
    readonly Dictionary<string, (string Look, string Value)> _before = [];
    readonly ConcurrentDictionary<string, (string Look, string Value)> _now = [];

    public BuildState(string path)
    {
        foreach (var line in File.Exists(path) ? File.ReadLines(path) : [])
        {
            if (line.Split('\t') is [var file, var look, var value]) _before[file] = (look, value);
        }
    }

    public static string Hash(string text) => Hash(Encoding.UTF8.GetBytes(text));

    /// <summary>Time and size of a file; empty when there is none.</summary>
    public static string Look(FileInfo file) => file.Exists ? $"{file.LastWriteTimeUtc.Ticks}:{file.Length}" : "";

    public string Fingerprint(Payload payload) =>
        Hash(string.Join('\n', [payload.Recipe, .. payload.Inputs.Select(HashOfFile)]));

    /// <summary>What was noted for a file that has not been touched since.</summary>
    public string? Recall(string file) =>
        _before.TryGetValue(file, out var known) && known.Look == Look(new FileInfo(file)) ? known.Value : null;

    public void Note(string file, string value) => _now[file] = (Look(new FileInfo(file)), value);

    public byte[] ToBytes() =>
        Encoding.UTF8.GetBytes(string.Concat(_now.Select(e => $"{e.Key}\t{e.Value.Look}\t{e.Value.Value}\n")));

    // The look is taken before the bytes, so a file that is saved meanwhile is read again next time.
    string HashOfFile(string path) =>
        _now.GetOrAdd(path, _ => (Look(new FileInfo(path)), Recall(path) ?? Hash(File.ReadAllBytes(path)))).Value;

    static string Hash(byte[] bytes) => Convert.ToHexString(SHA256.HashData(bytes), 0, 16);
}
