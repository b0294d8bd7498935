using Lumo.Server.Data;
using Lumo.Server.Http;
using Lumo.Server.Storage;
using Microsoft.Data.Sqlite;

namespace Lumo.Server.Hosting;

/// <summary>
/// The daily copy of the database and all tidying up. It begins a little after the start, which it must not slow down.
/// </summary>
internal sealed class Housekeeping(Backend backend) : IArea, IAsyncDisposable
{
    const int DaysKept = 7;

    static readonly TimeSpan FirstRound = TimeSpan.FromSeconds(20), Interval = TimeSpan.FromMinutes(15);

    // Times that a wrong clock has left in the future would hold for weeks; they count as now.
    static readonly string[] Straightening =
    [
        "UPDATE account SET renamed_at = ?1 WHERE renamed_at > ?1",
        "UPDATE account SET deactivated = ?1 WHERE deactivated > ?1",
        "UPDATE session SET used = ?1 WHERE used > ?1",
        "UPDATE post SET created = ?1 WHERE created > ?1",
        "DELETE FROM sms_code WHERE sent > ?1",
    ];

    ITimer? _timer;

    public void Map(RouteTable routes)
    {
        backend.Db.Write(sql =>
        {
            Straighten(sql);
            backend.Accounts.EraseOverdue(sql);
        });
        _timer = backend.Options.Clock.CreateTimer(_ => Run(), null, FirstRound, Interval);
    }

    /// <summary>Waits for a round that is under way.</summary>
    public ValueTask DisposeAsync() => _timer?.DisposeAsync() ?? default;

    public void Run()
    {
        foreach (var chore in (Action[])[Tidy, CopyDatabase, () => KeepNewest("log", "*.log")])
        {
            try
            {
                if (!backend.Stopping.IsCancellationRequested) chore();
            }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or SqliteException
                or ObjectDisposedException)
            {
                backend.Log.Write($"Housekeeping failed: {failure.Message}");
            }
        }
    }

    void Straighten(Sql sql) => Array.ForEach(Straightening, statement => sql.Run(statement, backend.Now));

    void Tidy()
    {
        backend.Db.Write(Straighten);
        backend.Area<Uploads>().RemoveStale();
        backend.Objects.RemoveStrays();
        backend.Area<MarkedCopies>().RemoveStrays();
    }

    void CopyDatabase()
    {
        var copy = Path.Combine(backend.Folder["copies"], $"{backend.LocalTime:yyyy-MM-dd}.db");
        if (!File.Exists(copy)) backend.Db.CopyTo(copy);
        KeepNewest("copies", "*.db");
    }

    // By count, not by age: after a long pause the last copies are still there.
    void KeepNewest(string folder, string pattern)
    {
        foreach (var old in Directory.GetFiles(backend.Folder[folder], pattern).OrderDescending().Skip(DaysKept))
        {
            File.Delete(old);
        }
    }
}
