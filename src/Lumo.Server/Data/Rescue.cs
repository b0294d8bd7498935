using System.Globalization;
using System.Security.Cryptography;
using Lumo.Engine;
using Microsoft.Data.Sqlite;

namespace Lumo.Server.Data;

/// <summary>
/// Opens the database, or the newest copy of it that is whole when it is damaged. SQLite itself only sees damage to its
/// own structure, so a database that is closed gets a seal, which also shows a single changed letter.
/// </summary>
internal static class Rescue
{
    const int Corrupt = 11, NotADatabase = 26;

    /// <param name="found">What was opened in place of a damaged database; none when nothing was wrong.</param>
    public static Database Open(DataFolder folder, out Rescued? found)
    {
        var path = folder["lumo.db"];
        found = null;
        if (IsAsSealed(path) && TryUnsealed(path) is { } whole) return whole;

        // The damaged database stays in its place until another one takes it: a start that is cut off begins again.
        var aside = CopyAside(path);
        foreach (var copy in Directory.GetFiles(folder["copies"], "*.db").OrderDescending())
        {
            Disk.Copy(copy, path);
            if (TryUnsealed(path) is not { } older) continue;

            found = new(aside, DateOnly.Parse(Path.GetFileNameWithoutExtension(copy), CultureInfo.InvariantCulture));
            return older;
        }

        File.Delete(path);
        found = new(aside, null);
        return new Database(path);
    }

    /// <summary>Seals it and copies it, so that later damage costs nothing.</summary>
    public static void Close(DataFolder folder, Database database, DateTime now)
    {
        database.Dispose();
        var path = folder["lumo.db"];

        // Somebody else is still reading it, or the folder is gone.
        if (File.Exists(path + "-wal") || !File.Exists(path)) return;

        Disk.Copy(path, Path.Combine(folder["copies"], $"{now:yyyy-MM-dd}.db"));
        File.WriteAllText(SealOf(path) + ".new", Describe(path));
        Disk.Flush(SealOf(path) + ".new");
        Disk.Rename(SealOf(path) + ".new", SealOf(path));
    }

    static string SealOf(string path) => path + ".seal";

    /// <summary>The time tells damage from a change that somebody made on purpose, with a tool for databases.</summary>
    static string Describe(string path)
    {
        using var file = File.OpenRead(path);
        return $"{File.GetLastWriteTimeUtc(path):O} {Convert.ToHexStringLower(SHA256.HashData(file))}";
    }

    /// <summary>False when it was sealed and has changed without being written.</summary>
    static bool IsAsSealed(string path)
    {
        if (!File.Exists(SealOf(path)) || !File.Exists(path)) return true;

        var (seal, now) = (File.ReadAllText(SealOf(path)), Describe(path));
        return seal == now || seal.Split(' ')[0] != now.Split(' ')[0];
    }

    /// <summary>None when the file is damaged. From now on it changes, so no seal fits it.</summary>
    static Database? TryUnsealed(string path)
    {
        if (File.Exists(SealOf(path)))
        {
            File.Delete(SealOf(path));
            Disk.FlushFolder(Path.GetDirectoryName(path)!);
        }

        try
        {
            return new Database(path);
        }
        catch (SqliteException failure) when (failure.SqliteErrorCode is Corrupt or NotADatabase)
        {
            return null;
        }
    }

    /// <summary>With the journal, which would be played into whatever takes the file's place.</summary>
    static string CopyAside(string path)
    {
        var aside = Enumerable.Range(1, int.MaxValue - 1).Select(number => $"{path}.damaged{number}")
            .First(name => !File.Exists(name));
        foreach (var part in (string[])["", "-wal", "-shm"])
        {
            if (File.Exists(path + part)) File.Copy(path + part, aside + part);
            if (part != "") File.Delete(path + part);
        }

        return aside;
    }
}
