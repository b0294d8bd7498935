using System.Collections.Concurrent;

namespace Lumo.Content.Building;

/// <summary>
/// The built content during one build: writes what has changed and, at the end, removes what nobody asked for.
/// </summary>
sealed class OutputFolder(string root)
{
    const string StateFile = ".state";

    readonly ConcurrentDictionary<string, bool> _wanted = [];

    public BuildState State { get; } = new(Path.Combine(root, StateFile));

    public List<string> Written =>
        [.. _wanted.Where(file => file.Value).Select(file => file.Key).Order(StringComparer.Ordinal)];

    public string this[string path] => Path.Combine(root, path);

    /// <summary>Any thread.</summary>
    public void Put(string path, Payload payload)
    {
        var fingerprint = State.Fingerprint(payload);
        Keep(path, fingerprint, State.Recall(this[path]) == fingerprint ? null : payload.Bytes());
    }

    /// <summary>
    /// Keeps a file with a note for the next build, after giving it new bytes if there are any. Any thread.
    /// </summary>
    public void Keep(string path, string note, byte[]? bytes)
    {
        if (bytes != null) Replace(this[path], bytes);
        _wanted[path] = bytes != null;
        State.Note(this[path], note);
    }

    /// <summary>Answers the files that went.</summary>
    public List<string> RemoveTheRest()
    {
        var all = Directory.EnumerateFiles(root, "*", new EnumerationOptions { RecurseSubdirectories = true });
        var stale = all.Select(file => Path.GetRelativePath(root, file))
            .Where(path => !_wanted.ContainsKey(path)).ToList();
        stale.ForEach(path => File.Delete(this[path]));
        return stale;
    }

    public void SaveState() => Replace(this[StateFile], State.ToBytes());

    // A program that is running sees the old file or the new one, never half of it.
    static void Replace(string path, byte[] bytes)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path + ".new", bytes);
        File.Move(path + ".new", path, overwrite: true);
    }
}
