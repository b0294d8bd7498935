using Microsoft.Data.Sqlite;

namespace Lumo.Server.Data;

/// <summary>Opens the database, or the newest copy of it that is whole when it is damaged.</summary>
internal static class Rescue
{
    const int Corrupt = 11, NotADatabase = 26;

    /// <param name="found">What was opened in place of a damaged database; none when nothing was wrong.</param>
    public static Database Open(DataFolder folder, out Rescued? found)
    {
        var path = folder["lumo.db"];
        found = null;
        if (TryOpen(path) is { } whole) return whole;

        var aside = MoveAside(path);
        foreach (var copy in Directory.GetFiles(folder["copies"], "*.db").OrderDescending())
        {
            File.Copy(copy, path, overwrite: true);
            if (TryOpen(path) is not { } older) continue;

            found = new(aside, DateOnly.Parse(Path.GetFileNameWithoutExtension(copy)));
            return older;
        }

        File.Delete(path);
        found = new(aside, null);
        return new Database(path);
    }

    /// <summary>None when the file is damaged.</summary>
    static Database? TryOpen(string path)
    {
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
    static string MoveAside(string path)
    {
        var aside = Enumerable.Range(1, int.MaxValue - 1).Select(number => $"{path}.damaged{number}")
            .First(name => !File.Exists(name));
        foreach (var part in (string[])["", "-wal", "-shm"])
        {
            if (File.Exists(path + part)) File.Move(path + part, aside + part);
        }

        return aside;
    }
}
