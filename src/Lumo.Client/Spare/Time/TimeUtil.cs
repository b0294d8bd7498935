namespace Utilities;

/// <summary>The server's clock in seconds since 1970, its wall clock in UTC+8, and texts for countdowns.</summary>
public static class TimeUtil
{
    const int Minute = 60, Hour = 3600, Day = 86400;

    static readonly TimeSpan utcSpan = TimeSpan.FromHours(8);

    /// <summary>Server clock minus device clock.</summary>
    static long _timeDiff;

    static TimeUtil() => Loop.OnReset(() => _timeDiff = 0);

    public static void SetServerTimeStamp(long serverSeconds) => _timeDiff = serverSeconds - GetCurrentTimeStamp();

    public static long GetCurrentTimeStamp() => DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    public static long GetCurrentMilliSecondStamp() => DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();

    public static long GetServerTimeStampNow() => GetCurrentTimeStamp() + _timeDiff;

    public static DateTime GetCurrentServerDateTime() => GetInputDateTime(GetServerTimeStampNow());

    public static DateTime GetInputDateTime(long seconds) =>
        DateTimeOffset.FromUnixTimeSeconds(seconds).ToOffset(utcSpan).DateTime;

    /// <summary>Seconds since the server's midnight.</summary>
    public static int GetNowTime() => (int)GetCurrentServerDateTime().TimeOfDay.TotalSeconds;

    /// <summary>The time left as "1:02:05", empty when it is up.</summary>
    public static string GetStopTime(long stopSeconds)
    {
        var left = stopSeconds - GetServerTimeStampNow();
        return left < 1 ? "" : formatDate(int.CreateSaturating(left), ":", ":", "", showSec: true);
    }

    /// <summary>Every number is followed by its text; hours show only when there are any.</summary>
    public static string formatDate(int secTotal, string hourStr, string minuteStr, string secondStr, bool showSec)
    {
        if (secTotal < 1) return "00:00";
        var hours = secTotal >= Hour ? $"{secTotal / Hour}{hourStr}" : "";
        var seconds = showSec ? $"{secTotal % Minute:00}{secondStr}" : "";
        return $"{hours}{secTotal % Hour / Minute:00}{minuteStr}{seconds}";
    }

    public static string GetTimePassedString(long seconds) => Math.Max(GetServerTimeStampNow() - seconds, 0) switch
    {
        < Hour and var passed => $"{passed / Minute}minutesBefore",
        < Day and var passed => $"{passed / Hour}hoursBefore",
        var passed => $"{passed / Day}daysBefore"
    };
}
