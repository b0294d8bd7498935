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
    const int LogsKept = 7;

    static readonly TimeSpan FirstRound = TimeSpan.FromSeconds(20), Interval = TimeSpan.FromMinutes(15);

    /// <summary>A time that is further ahead comes from a wrong clock.</summary>
    const int DaysAhead = 7;

    // Such times would hold until they come; they count as now. No invitation is open for a minute.
    static readonly string[] Straightening =
    [
        "UPDATE account SET renamed_at = ?1 WHERE renamed_at > ?2",
        "UPDATE account SET deactivated = ?1 WHERE deactivated > ?2",
        "UPDATE session SET used = ?1 WHERE used > ?2",
        // The sum, which is never less, has an index: to look through a year of long texts stops everybody for seconds.
        "UPDATE post SET created = ?1 WHERE created > ?2 AND created + min(star_count, 600) * 900000 > ?2",
        "UPDATE agenda SET due = ?1 WHERE due > ?2",
        "UPDATE cash_order SET settled = ?1 WHERE settled > ?2",
        "DELETE FROM sms_code WHERE sent > ?1",
        "DELETE FROM team_invitation WHERE until > ?1 + 60000",
    ];

    // What is done once a day would not be open again until such a day.
    static readonly string[] Reopening =
    [
        "UPDATE calendar SET last_day = 0 WHERE last_day > ?1",
        "DELETE FROM mission WHERE day > ?1",
        "DELETE FROM deed WHERE day > ?1",
    ];

    ITimer? _timer;

    public void Map(RouteTable routes)
    {
        backend.Db.Write(LookAtClock);
        _timer = backend.Options.Clock.CreateTimer(_ => Run(), null, FirstRound, Interval);
    }

    /// <summary>Waits for a round that is under way.</summary>
    public ValueTask DisposeAsync() => _timer?.DisposeAsync() ?? default;

    public void Run()
    {
        foreach (var chore in (Action[])[Tidy, CopyDatabase, RemoveOldLogs, backend.Folder.SeeToRoom])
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

    void LookAtClock(Sql sql)
    {
        backend.Clock.Note(sql);
        backend.Accounts.EraseOverdue(sql);
        if (backend.Clock.IsBehind) return;

        Array.ForEach(Straightening, statement =>
            sql.Run(statement, backend.Now, backend.Now + Backend.Days(DaysAhead)));
        Array.ForEach(Reopening, statement => sql.Run(statement, backend.Today + 1));
    }

    void Tidy()
    {
        backend.Db.Write(LookAtClock);
        backend.Accounts.EraseRest();
        ForgetPassing();
        backend.Area<Uploads>().RemoveStale();
        backend.Objects.RemoveStrays();
        backend.Area<MarkedCopies>().RemoveStrays();
        backend.Area<Films>().ForgetFinished();
    }

    /// <summary>What is only kept to tell whether something is done again on the same day, or seen in the same minute.</summary>
    void ForgetPassing()
    {
        backend.Db.DeleteInPieces("sms_code", backend.Stopping, "sent < ?1", backend.Now - Backend.Days(1));
        backend.Db.DeleteInPieces("deed", backend.Stopping, "day < ?1", backend.Today - 1);
        backend.Db.DeleteInPieces("post_view", backend.Stopping, "minute < ?1", backend.Now / TimeSpan.MillisecondsPerMinute - 1);
    }

    void CopyDatabase()
    {
        var copies = new SafetyCopies(backend.Folder);
        var copy = copies.PlaceFor(backend.LocalTime);
        if (!File.Exists(copy)) backend.Db.CopyTo(copy);
        copies.RemoveOld(backend.LocalTime);
    }

    // By count, not by age: after a long pause the last ones are still there.
    void RemoveOldLogs()
    {
        var logs = new DirectoryInfo(backend.Folder["log"]).GetFiles("*.log");
        foreach (var old in logs.OrderByDescending(log => log.LastWriteTimeUtc).Skip(LogsKept))
        {
            if (old.LastWriteTimeUtc < DateTime.UtcNow.AddHours(-1)) old.Delete();
        }
    }
}
