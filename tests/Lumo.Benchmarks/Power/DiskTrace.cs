/*
 * Turns the system calls of a traced program into a list of disk events in the order in which the
 * calls ended. Record runs the program and hands the trace to Read, which joins calls that were
 * split between threads, drops failed ones and passes the rest to Events. Since a plain write does
 * not name its offset, the position of each handle and the length of each path are tracked along
 * the way. The lines must therefore be read once, in order, by one instance. Lines printed to
 * standard output become events too, which places what the program confirmed among its writes.
 */
using System.Diagnostics;
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>Runs a program under strace and reads what it did below one folder.</summary>
sealed partial class DiskTrace
{
    const string Calls = "openat,write,pwrite64,ftruncate,fallocate,fsync,fdatasync,rename,renameat,renameat2,unlink,"
        + "unlinkat,mkdir,mkdirat,rmdir,lseek,sendfile,copy_file_range,ioctl,close";

    readonly string _root;
    /// <summary>
    /// By number of the handle, also for files outside the root, because these can be the source of
    /// a copy.
    /// </summary>
    readonly Dictionary<int, long> _positions = [];
    /// <summary>
    /// A path has an entry from its creation or first change of length until it is removed or
    /// renamed, so this also tells Open whether a file is new.
    /// </summary>
    readonly Dictionary<string, long> _lengths = [];

    DiskTrace(string root) => _root = root;

    public static List<DiskEvent> Record(string root, params string[] command)
    {
        using var temp = new TempFolder();
        // With -y each handle is followed by its path in angle brackets, and -xx writes texts in
        // hexadecimal, so no quote, comma or line break in the data can upset the parsing. The
        // large -s keeps written bytes from being cut short.
        string[] arguments =
            ["-f", "-qq", "-y", "-xx", "-s", "100000000", "-e", "trace=" + Calls, "-o", temp["trace"], .. command];
        using var run = Process.Start(new ProcessStartInfo("strace", arguments) { RedirectStandardOutput = true })!;
        // The output is drained before the wait, or the program could block on a full pipe. The
        // text itself is taken from the trace.
        run.StandardOutput.ReadToEnd();
        run.WaitForExit();
        if (run.ExitCode != 0) throw new IOException($"The program ended with {run.ExitCode}.");
        return new DiskTrace(root).Read(File.ReadLines(temp["trace"]));
    }

    List<DiskEvent> Read(IEnumerable<string> lines)
    {
        List<DiskEvent> events = [];
        Dictionary<string, string> begun = [];
        foreach (var line in lines)
        {
            var (thread, call) = (line[..line.IndexOf(' ')], line[line.IndexOf(' ')..].TrimStart());
            if (call.EndsWith("<unfinished ...>", StringComparison.Ordinal))
            {
                // Another thread came between start and end of this call. The start waits under
                // its thread until the line with the rest arrives, and the call takes its place in
                // the order there.
                begun[thread] = call[..^"<unfinished ...>".Length];
                continue;
            }

            if (Resumed().Match(call) is { Success: true } rest)
            {
                if (!begun.Remove(thread, out var start)) continue;
                call = start + call[rest.Length..];
            }

            // A failed call returns -1 and changed nothing, so it yields no event.
            if (Call().Match(call) is { Success: true } whole && long.Parse(whole.Groups["result"].Value) is >= 0 and var result)
                events.AddRange(Events(whole.Groups["name"].Value, whole.Groups["arguments"].Value, result));
        }

        return events;
    }

    IEnumerable<DiskEvent> Events(string name, string arguments, long result)
    {
        // Texts and paths come as \x2f\x74; what stands between them are numbers and flags.
        var texts = Texts().Matches(arguments).Select(text => Decode(text.Groups[1].ValueSpan)).ToList();
        // In pwrite64(5<path>, "data", 100, 4096) the offset is number 3 and the handle counts as
        // number 0.
        var numbers = arguments.Split(", ");
        var handle = Handle().Match(arguments) is { Success: true } first ? int.Parse(first.Value) : -1;
        // The second handle of a call that takes two, such as the source of sendfile.
        int Other() => int.Parse(Handles().Matches(arguments)[1].Value, CultureInfo.InvariantCulture);
        string Text(int number) => texts.Count > number ? Encoding.UTF8.GetString(texts[number]) : "";
        long Number(int number) => long.Parse(numbers[number], CultureInfo.InvariantCulture);

        switch (name)
        {
            // The runtime writes to a duplicate of the standard output.
            case "write" when Text(0).StartsWith("pipe:", StringComparison.Ordinal):
                // One write can hold several lines. It comes before the other write case because a
                // pipe has no place below the root.
                return Text(1).Split('\n', StringSplitOptions.RemoveEmptyEntries).Select(line => new DiskEvent.Said(line));
            case "openat":
                // Handle numbers are used again after a close, so each opening starts from 0.
                _positions[(int)result] = 0;
                return Open(Text(1), arguments);
            case "lseek":
                // The call returns the new position from the start of the file, whatever it was
                // counted from.
                _positions[handle] = result;
                return [];
            case "write" when Is(Text(0)):
                var at = _positions.GetValueOrDefault(handle);
                _positions[handle] = at + result;
                // Only as many bytes as the call accepted are taken, which matters for a short
                // write.
                return [Write(Text(0), at < 0 ? _lengths.GetValueOrDefault(Text(0)) : at, texts[1][..(int)result])];
            case "pwrite64" when Is(Text(0)):
                return [Write(Text(0), Number(3), texts[1][..(int)result])];
            case "ftruncate" when Is(Text(0)):
                return [Resize(Text(0), Number(1))];
            case "fallocate" when Is(Text(0)):
                // Reserving room never shortens the file: with 4096 bytes there, offset 0 and
                // length 8192 give 8192, while length 1024 leaves 4096.
                return [Resize(Text(0), Math.Max(_lengths.GetValueOrDefault(Text(0)), Number(2) + Number(3)))];
            case "fsync" or "fdatasync" when Is(Text(0)):
                return [new DiskEvent.Flush(Text(0))];
            case "rename" when Is(Text(0)):
                return [Rename(Text(0), Text(1))];
            case "renameat" or "renameat2" when Is(Text(1)):
                return [Rename(Text(1), Text(3))];
            case "unlink" or "rmdir" when Is(Text(0)):
                return [Remove(Text(0))];
            case "unlinkat" when Is(Text(1)):
                return [Remove(Text(1))];
            case "mkdir" when Is(Text(0)):
                return [new DiskEvent.Create(Text(0), IsFolder: true)];
            case "mkdirat" when Is(Text(1)):
                return [new DiskEvent.Create(Text(1), IsFolder: true)];
            case "sendfile" when Is(Text(0)):
                // sendfile names the target first, copy_file_range the source, hence the swapped
                // arguments in the two cases.
                return [Copy(Text(1), Other(), Text(0), handle, (int)result)];
            case "copy_file_range" when Is(Text(1)):
                return [Copy(Text(0), handle, Text(1), Other(), (int)result)];
            default:
                return [];
        }
    }

    IEnumerable<DiskEvent> Open(string path, string arguments)
    {
        if (!Is(path)) yield break;
        // O_CREAT is also passed for files that exist, so only the first sight of a path counts as
        // a creation.
        if (arguments.Contains("O_CREAT") && _lengths.TryAdd(path, 0)) yield return new DiskEvent.Create(path, false);
        if (arguments.Contains("O_TRUNC")) yield return Resize(path, 0);
    }

    /// <summary>
    /// A file that is still open after its removal is shown with "(deleted)" behind its path. What
    /// is written to it can't come back under a name, so it is left out.
    /// </summary>
    bool Is(string path) =>
        path.StartsWith(_root, StringComparison.Ordinal) && !path.EndsWith("(deleted)", StringComparison.Ordinal);

    DiskEvent Write(string path, long offset, byte[] bytes)
    {
        _lengths[path] = Math.Max(_lengths.GetValueOrDefault(path), offset + bytes.Length);
        return new DiskEvent.Write(path, offset, bytes);
    }

    DiskEvent Copy(string from, int source, string to, int target, int count)
    {
        // Both handles move on by what was copied, so a copy made in several calls joins up. Both
        // must have been seen in an openat or lseek.
        var (read, written) = (_positions[source], _positions[target]);
        (_positions[source], _positions[target]) = (read + count, written + count);
        _lengths[to] = written + count;
        return new DiskEvent.Copy(from, read, to, written, count);
    }

    DiskEvent Resize(string path, long length)
    {
        _lengths[path] = length;
        return new DiskEvent.Resize(path, length);
    }

    DiskEvent Remove(string path)
    {
        // Forgetting the length lets a later opening under this path count as a new file.
        _lengths.Remove(path);
        return new DiskEvent.Remove(path);
    }

    DiskEvent Rename(string from, string to)
    {
        if (_lengths.Remove(from, out var length)) _lengths[to] = length;
        return new DiskEvent.Rename(from, to);
    }

    static byte[] Decode(ReadOnlySpan<char> text)
    {
        // Four characters make one byte, with the two digits behind the backslash and the x:
        // \x2f\x74 gives 0x2F and 0x74.
        var bytes = new byte[text.Length / 4];
        for (var i = 0; i < bytes.Length; i++)
            bytes[i] = byte.Parse(text.Slice(4 * i + 2, 2), NumberStyles.HexNumber, CultureInfo.InvariantCulture);
        return bytes;
    }

    [GeneratedRegex(@"^<\.\.\. \w+ resumed>")]
    private static partial Regex Resumed();

    [GeneratedRegex(@"^(?<name>\w+)\((?<arguments>.*)\)\s+= (?<result>-?\d+)", RegexOptions.Singleline)]
    private static partial Regex Call();

    [GeneratedRegex("""[<"]((?:\\x[0-9a-f]{2})*)[>"]""")]
    private static partial Regex Texts();

    [GeneratedRegex(@"\b\d+(?=<)")]
    private static partial Regex Handles();

    [GeneratedRegex(@"^\d+")]
    private static partial Regex Handle();
}
