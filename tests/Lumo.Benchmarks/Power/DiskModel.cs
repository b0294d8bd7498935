/*
 * Replays recorded events once into two separate histories and then draws possible disks from
 * them. The constructor keeps the changes of names in one list and the changes of bytes in a
 * Content for each file, both stamped with the index of their event. Restore decides how far the
 * names of each folder got, asks After for the bytes of the files that still have a name, and
 * writes them out. Names and bytes are drawn independently, so a file can be there without what
 * was written to it. The same events, cut and random state give the same disk.
 */
namespace Lumo.Benchmarks;

/// <summary>
/// Which states a disk can be in when the power goes: what was flushed is there; of the rest any part may be missing,
/// halves of single writes too. Names appear and vanish in their order, but each folder is on its own.
/// </summary>
sealed class DiskModel
{
    const int Sector = 512;

    readonly List<NameChange> _names = [];
    readonly Dictionary<string, List<int>> _folderFlushes = [];

    public DiskModel(IReadOnlyList<DiskEvent> events)
    {
        Dictionary<string, Content> live = [];
        for (var at = 0; at < events.Count; at++)
        {
            switch (events[at])
            {
                case DiskEvent.Create(var path, var isFolder):
                    live[path] = new Content(isFolder);
                    _names.Add(new(at, path, null, live[path]));
                    break;
                case DiskEvent.Write(var path, var offset, var bytes):
                    // Writes to a path that no event created are dropped, since there is no
                    // content to hang them on.
                    if (live.TryGetValue(path, out var written)) written.Changes.Add(new(at, offset, bytes));
                    break;
                case DiskEvent.Copy copy:
                    // The bytes of a copy are not in the trace, so they are rebuilt from the
                    // model, or read from the real file if the source was not recorded. That file
                    // must still be as it was during the recording.
                    var source = live.TryGetValue(copy.From, out var own) ? own.Now() : File.ReadAllBytes(copy.From);
                    var part = source[(int)copy.FromOffset..(int)(copy.FromOffset + copy.Count)];
                    live[copy.To].Changes.Add(new(at, copy.ToOffset, part));
                    break;
                case DiskEvent.Resize(var path, var length):
                    if (live.TryGetValue(path, out var resized)) resized.Changes.Add(new(at, length, null));
                    break;
                case DiskEvent.Flush(var path):
                    if (live.TryGetValue(path, out var flushed) && !flushed.IsFolder) flushed.Flushes.Add(at);
                    else FlushesOf(path).Add(at);
                    break;
                case DiskEvent.Remove(var path):
                    live.Remove(path);
                    // The content stays reachable through the earlier entry in _names, so a
                    // removal that did not reach the disk brings the file back.
                    _names.Add(new(at, path, null, null));
                    break;
                case DiskEvent.Rename(var from, var to):
                    if (!live.Remove(from, out var moved)) break;
                    // The same Content goes on under the new name, so earlier writes and flushes
                    // still belong to it.
                    _names.Add(new(at, to, from, live[to] = moved));
                    break;
            }
        }
    }

    /// <summary>Writes one of the states after so many events into a folder.</summary>
    public void Restore(int events, Random random, string root, string folder)
    {
        Dictionary<string, int> reached = [];
        Dictionary<string, Content> present = [];
        foreach (var change in _names.TakeWhile(change => change.At < events))
        {
            var parent = Path.GetDirectoryName(change.Path)!;
            if (!reached.TryGetValue(parent, out var last))
            {
                var flushed = FlushesOf(parent).LastOrDefault(at => at < events, -1);
                // With a folder flushed at event 10 and a cut at 30, its names reach event 10, all
                // 30 events, or a point from 10 to 29. The choice is made once per folder, which
                // keeps its names in order.
                reached[parent] = last = random.Next(3) switch
                {
                    0 => flushed,
                    1 => events,
                    _ => random.Next(flushed, events),
                };
            }

            if (change.At > last) continue;
            // The old name goes only if it still holds the moved content. If an earlier change in
            // its folder was lost, an older file may stand there, and that one stays.
            if (change.From != null && present.GetValueOrDefault(change.From) == change.Content) present.Remove(change.From);
            if (change.Content == null) present.Remove(change.Path);
            else present[change.Path] = change.Content;
        }

        // In ordinal order a folder comes before what lies in it, so it exists by the time its
        // files ask for it. Files whose folder did not survive are left out.
        foreach (var (path, content) in present.OrderBy(entry => entry.Key, StringComparer.Ordinal))
        {
            var target = folder + path[root.Length..];
            if (content.IsFolder) Directory.CreateDirectory(target);
            else if (Directory.Exists(Path.GetDirectoryName(target))) File.WriteAllBytes(target, content.After(events, random));
        }
    }

    List<int> FlushesOf(string folder) =>
        _folderFlushes.TryGetValue(folder, out var flushes) ? flushes : _folderFlushes[folder] = [];

    /// <summary>Without content the name is gone.</summary>
    sealed record NameChange(int At, string Path, string? From, Content? Content);

    /// <summary>Without bytes the file gets that length.</summary>
    sealed record Change(int At, long Offset, byte[]? Bytes);

    sealed class Content(bool isFolder)
    {
        public bool IsFolder => isFolder;

        public List<Change> Changes { get; } = [];

        public List<int> Flushes { get; } = [];

        /// <summary>What the program reads.</summary>
        public byte[] Now()
        {
            // A flush at the largest index makes every change count as safe, so the random mode
            // has no effect. It is taken out again, or later states would count the file as
            // flushed.
            Flushes.Add(int.MaxValue);
            var now = After(int.MaxValue, Random.Shared);
            Flushes.Remove(int.MaxValue);
            return now;
        }

        public byte[] After(int events, Random random)
        {
            var flushed = Flushes.LastOrDefault(at => at <= events, -1);
            // Mode 0 keeps all unflushed changes, 1 loses all of them, and 2 decides on each by
            // itself.
            var (file, mode) = (new MemoryStream(), random.Next(3));
            foreach (var change in Changes.TakeWhile(change => change.At < events))
            {
                var isSafe = change.At < flushed || mode == 0;
                if (!isSafe && (mode == 1 || random.Next(2) == 0)) continue;
                if (change.Bytes == null)
                {
                    file.SetLength(change.Offset);
                    continue;
                }

                var isTorn = !isSafe && change.Bytes.Length > Sector && random.Next(3) == 0;
                // A torn write keeps fewer whole sectors than it had: of 1300 bytes, 0 or 512
                // arrive.
                var count = isTorn ? random.Next(change.Bytes.Length / Sector) * Sector : change.Bytes.Length;
                file.Position = change.Offset;
                file.Write(change.Bytes, 0, count);
            }

            return file.ToArray();
        }
    }
}
