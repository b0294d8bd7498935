using Lumo.Server.Data;

namespace Lumo.Server.Hosting;

/// <summary>
/// The time by which the server lives. A computer's clock can be wrong for a day or two: then the days on which the
/// server was at work before still agree on what is over, and time never falls behind that.
/// </summary>
internal sealed class ServerClock(ServerOptions options, Switches switches)
{
    const int Witnesses = 5;

    volatile Past _past = new(DateTimeOffset.UnixEpoch, 0);

    public DateTimeOffset Time => IsBehind ? _past.End + options.Clock.GetElapsedTime(_past.Found) : Shown;

    /// <summary>
    /// Unix milliseconds that are over even if the clock is far ahead. Only what is older may be lost for its age.
    /// </summary>
    public long Sure => _past.End.ToUnixTimeMilliseconds();

    /// <summary>The computer's clock cannot be right.</summary>
    public bool IsBehind => Shown < _past.End;

    DateTimeOffset Shown => options.Clock.GetUtcNow() + switches.ClockOffset;

    /// <summary>Remembers that the server is at work today.</summary>
    public void Note(Sql sql)
    {
        var zone = options.Clock.LocalTimeZone;
        var today = DateOnly.FromDateTime(TimeZoneInfo.ConvertTime(Shown, zone).DateTime).DayNumber;
        sql.Run("INSERT OR IGNORE INTO work_day (day) VALUES (?1)", today);
        sql.Run("DELETE FROM work_day WHERE number <= (SELECT max(number) FROM work_day) - ?1", Witnesses);

        // The first day stands for those that are still to come.
        var days = sql.Rows("SELECT day FROM work_day ORDER BY number", row => row.GetInt32(0));
        var middle = days.Concat(Enumerable.Repeat(days[0], Witnesses - days.Count)).Order().ElementAt(Witnesses / 2);

        // The day before, since who travels west lives a part of a day twice.
        var end = DateOnly.FromDayNumber(middle - 1).ToDateTime(default);
        var past = new Past(new(end, zone.GetUtcOffset(end)), options.Clock.GetTimestamp());
        if (past.End != _past.End) _past = past;
    }

    /// <param name="End">What is before it is over.</param>
    /// <param name="Found">When that became known, by the timer that no clock moves.</param>
    sealed record Past(DateTimeOffset End, long Found);
}
