using Lumo.Server.Data;

namespace Lumo.Server.Hosting;

/// <summary>
/// The time by which the server lives. A computer's clock can be wrong for a day or two: then the days on which the
/// server was at work before still agree on what is over, and time never falls behind that.
/// </summary>
internal sealed class ServerClock(ServerOptions options, Switches switches)
{
    const int Witnesses = 5;

    long _sure;

    /// <summary>Where the computer's clock cannot be right, its time of day on the first day that is not over.</summary>
    public DateTimeOffset Time
    {
        get
        {
            var shown = Shown;
            var daysBehind = (DateTimeOffset.FromUnixTimeMilliseconds(Sure) - shown).TotalDays;
            return shown.AddDays(Math.Max(0, Math.Ceiling(daysBehind)));
        }
    }

    /// <summary>
    /// Unix milliseconds that are over even if the clock is far ahead. Only what is older may be lost for its age.
    /// </summary>
    public long Sure => Volatile.Read(ref _sure);

    /// <summary>The computer's clock cannot be right.</summary>
    public bool IsBehind => Shown.ToUnixTimeMilliseconds() < Sure;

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
        Volatile.Write(ref _sure, new DateTimeOffset(end, zone.GetUtcOffset(end)).ToUnixTimeMilliseconds());
    }
}
