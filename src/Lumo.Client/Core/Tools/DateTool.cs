namespace Lumo.App.Tool;

/// <summary>
/// Calendar facts and Unix time stamps. Dates are the device's wall clock, with the offset that held at their own
/// instant.
/// </summary>
public class DateTool : Singleton<DateTool>
{
    const int MillisecondStampLength = 13, MorningHour = 4, AfternoonHour = 16;

    /// <summary>The number of days in the year.</summary>
    public int IsRunYear(int year) => year % 400 == 0 || (year % 4 == 0 && year % 100 != 0) ? 366 : 365;

    /// <summary>0 for a number that is no month.</summary>
    public int MonthHaveDay(int month, int year) => month switch
    {
        < 1 or > 12 => 0,
        2 => IsRunYear(year) == 366 ? 29 : 28,
        4 or 6 or 9 or 11 => 30,
        _ => 31
    };

    /// <summary>0 is Sunday, 6 Saturday.</summary>
    public int ZellerWeek(int year, int month, int day)
    {
        if (month < 3) (month, year) = (month + 12, year - 1);
        var (century, rest) = Math.DivRem(year, 100);
        var weekday = (day + rest + year / 400 + rest / 4 + 13 * (month + 1) / 5 - 2 * century - 1) % 7;
        return weekday < 0 ? weekday + 7 : weekday;
    }

    /// <summary>The day's name in the current language; none unless the English name is exact.</summary>
    public string? Week(string? englishWeek) => WeekKey(englishWeek) is { } key ? Locale.GetText(key) : null;

    /// <summary>Milliseconds since 1970.</summary>
    public long DateToTimeStamp(DateTime now)
    {
        decimal ticks = (now.ToUniversalTime() - DateTime.UnixEpoch).Ticks;
        return (long)Math.Round(ticks / TimeSpan.TicksPerMillisecond, MidpointRounding.AwayFromZero);
    }

    /// <summary>A text of 13 characters counts milliseconds since 1970, any other counts ticks.</summary>
    public DateTime StampToDateTime(string timeStamp)
    {
        var ticksPerUnit = timeStamp.Length == MillisecondStampLength ? TimeSpan.TicksPerMillisecond : 1;
        var ticks = ParseTool.LongParse(timeStamp) * ticksPerUnit;
        return DateTime.UnixEpoch.AddTicks(ticks).ToLocalTime();
    }

    /// <summary>The seconds from one millisecond stamp to another.</summary>
    public float CalculateTimeStamp(long target, long now) => (target - now) / 1000f;

    public long CalculateTimeStamp2(long target, long now) => target - now;

    /// <summary>Whether 04:00 or 16:00 has passed since a time written as "year:month:day:hour:minute".</summary>
    public bool GetTime(string oldTime) => GetTime(oldTime, DateTime.Now);

    internal bool GetTime(string oldTime, DateTime now)
    {
        var fields = oldTime.Split(':').Take(5).Select(ParseTool.IntParse).ToArray();
        if (fields is not [var year, var month, var day, var hour, _])
        {
            throw new FormatException($"\"{oldTime}\" has fewer than five fields.");
        }

        if (year != now.Year || month != now.Month) return true;
        if (day != now.Day) return hour <= AfternoonHour || now.Hour >= MorningHour;
        return hour < MorningHour ? now.Hour >= MorningHour : hour < AfternoonHour && now.Hour >= AfternoonHour;
    }

    static string? WeekKey(string? englishWeek) => englishWeek switch
    {
        "Monday" => LocaleKey.DateTool_Week,
        "Tuesday" => LocaleKey.DateTool_Week1,
        "Wednesday" => LocaleKey.DateTool_Week2,
        "Thursday" => LocaleKey.DateTool_Week3,
        "Friday" => LocaleKey.DateTool_Week4,
        "Saturday" => LocaleKey.DateTool_Week5,
        "Sunday" => LocaleKey.DateTool_Week6,
        _ => null
    };
}
