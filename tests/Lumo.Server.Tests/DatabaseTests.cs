using Lumo.Server.Data;
using Lumo.Testing;

namespace Lumo.Server.Tests;

public class DatabaseTests
{
    [Fact]
    public async Task Who_reads_without_end_does_not_fill_the_disk()
    {
        const int Writes = 2100, Bytes = 16 << 10;
        using var folder = new TempFolder();
        var path = folder["lumo.db"];
        using var db = new Database(path);
        db.Write(sql => sql.Script("CREATE TABLE line (text TEXT)"));
        var isWritten = false;
        var readers = Enumerable.Range(0, 3).Select(_ => Task.Run(() =>
        {
            while (!Volatile.Read(ref isWritten)) db.Read(ReadForLong);
        })).ToList();

        for (var i = 0; i < Writes; i++) db.Write(sql => sql.Run("INSERT INTO line VALUES (?1)", new string('a', Bytes)));

        Assert.InRange(new FileInfo(path + "-wal").Length, 0, Writes * Bytes);
        Volatile.Write(ref isWritten, true);
        await Task.WhenAll(readers);

        static long ReadForLong(Sql sql) => sql.Number("""
            WITH RECURSIVE count (number) AS (SELECT EXISTS (SELECT 1 FROM line) UNION ALL SELECT number + 1 FROM count LIMIT 10000)
            SELECT max(number) FROM count
            """);
    }
}
