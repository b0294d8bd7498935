/*
 * Lets three readers overlap without a pause while one writer adds rows, and checks that the
 * write-ahead log beside the database file still shrinks at some point.
 */
using Lumo.Server.Data;
using Lumo.Testing;

namespace Lumo.Server.Tests;

public class DatabaseTests
{
    [Fact]
    public async Task Who_reads_without_end_does_not_fill_the_disk()
    {
        const int MostWrites = 5000, Bytes = 16 << 10;
        using var folder = new TempFolder();
        var path = folder["lumo.db"];
        using var db = new Database(path);
        db.Write(sql => sql.Script("CREATE TABLE line (text TEXT)"));
        var isWritten = false;
        var readers = Enumerable.Range(0, 3).Select(_ => Task.Run(() =>
        {
            while (!Volatile.Read(ref isWritten)) db.Read(ReadForLong);
        })).ToList();

        // On a busy machine the readers may not come to their end at the first time.
        var (log, largest) = (new FileInfo(path + "-wal"), 0L);
        // Ends at the first write that leaves the log smaller than before; an equal size goes on.
        // If no write up to the 5000th does so, the range check below fails.
        for (var i = 0; i < MostWrites && log.Length >= largest; i++)
        {
            largest = log.Length;
            db.Write(sql => sql.Run("INSERT INTO line VALUES (?1)", new string('a', Bytes)));
            log.Refresh();
        }

        Assert.InRange(log.Length, 0, largest - 1);
        Volatile.Write(ref isWritten, true);
        await Task.WhenAll(readers);

        // Starting the count from the table makes the read hold its snapshot through all 10000
        // steps.
        static long ReadForLong(Sql sql) => sql.Number("""
            WITH RECURSIVE count (number) AS (SELECT EXISTS (SELECT 1 FROM line) UNION ALL SELECT number + 1 FROM count LIMIT 10000)
            SELECT max(number) FROM count
            """);
    }
}
