using System.Text;

namespace Lumo.Engine;

/// <summary>
/// For files that matter: whatever happens during a write, the path holds the whole old or the whole new content.
/// </summary>
public static class SafeFile
{
    /// <summary>Ends the name of a file that is still being written, or was when the program was killed.</summary>
    public const string Unfinished = ".part";

    /// <summary>Writes beside the file, then renames. Only the user can read it.</summary>
    /// <param name="durable">Waits until the bytes are on the disk, so that they also outlast a loss of power.</param>
    public static void Write(string path, ReadOnlySpan<byte> content, bool durable = true) =>
        Replace(path, content, static (file, bytes) => file.Write(bytes), durable);

    /// <inheritdoc cref="Write(string, ReadOnlySpan{byte}, bool)"/>
    public static void Write(string path, string text, bool durable = true) =>
        Write(path, Encoding.UTF8.GetBytes(text), durable);

    /// <summary>A durable copy, which appears only when it is whole.</summary>
    public static void Copy(string from, string to)
    {
        using var source = File.OpenRead(from);
        Replace(to, source, static (file, source) => source.CopyTo(file), durable: true);
    }

    /// <summary>
    /// For files that may be gone already or not be ours to delete: a failure is a warning in the log.
    /// </summary>
    public static void TryDelete(string path)
    {
        try
        {
            if (File.Exists(path)) File.Delete(path);
        }
        catch (Exception e) when (IsFileError(e))
        {
            EngineLog.Warn($"{path} cannot be deleted: {e.Message}");
        }
    }

    /// <summary>Deletes what a killed program left half written.</summary>
    /// <param name="age">Since it was last written: none only while nothing writes into the folder.</param>
    public static void RemoveUnfinished(string folder, string beginning = "", TimeSpan age = default)
    {
        if (!Directory.Exists(folder)) return;
        foreach (var path in Directory.GetFiles(folder, $"{beginning}*{Unfinished}", new EnumerationOptions()))
        {
            if (File.GetLastWriteTimeUtc(path) <= DateTime.UtcNow - age) TryDelete(path);
        }
    }

    /// <summary>What a missing or damaged file, a full disk or a lacking right throws.</summary>
    public static bool IsFileError(Exception e) =>
        e is IOException or UnauthorizedAccessException or InvalidDataException;

    /// <summary>Returns when a file that something else has written is on the disk, with its name.</summary>
    public static void Flush(string path)
    {
        Disk.Flush(path);
        Disk.FlushFolder(Path.GetDirectoryName(Path.GetFullPath(path))!);
    }

    /// <summary>With all folders above it that are missing; a loss of power does not undo it.</summary>
    public static void MakeFolder(string path) => Disk.MakeFolder(path);

    /// <summary>Gets an unreadable file out of the way without losing it, and answers where it went.</summary>
    public static string MoveAside(string path)
    {
        var aside = $"{path}.damaged";
        for (var number = 2; File.Exists(aside); number++) aside = $"{path}.damaged{number}";
        File.Move(path, aside);
        EngineLog.Warn($"{path} cannot be read and was moved to {Path.GetFileName(aside)}.");
        return aside;
    }

    static void Replace<T>(string path, T content, Action<Stream, T> write, bool durable) where T : allows ref struct
    {
        Disk.MakeFolder(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var beside = $"{path}.{Environment.CurrentManagedThreadId}{Unfinished}";
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write, BufferSize = 0 };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        try
        {
            using (var file = new FileStream(beside, options))
            {
                write(file, content);
                file.Flush(durable);
            }
            if (durable) Disk.Rename(beside, path);
            else File.Move(beside, path, overwrite: true);
        }
        finally
        {
            File.Delete(beside);
        }
    }
}
