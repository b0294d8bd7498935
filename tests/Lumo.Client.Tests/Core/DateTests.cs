using System.Globalization;
using Lumo.App.Tool;
using Utilities;

namespace Lumo.Client.Tests;

public class DateTests
{
    readonly DateTool _dates = new();

    [Fact]
    public void The_calendar_agrees_with_the_platform_over_four_centuries()
    {
        for (var day = new DateTime(1899, 1, 1); day.Year <= 2300; day = day.AddDays(1))
        {
            Assert.Equal((int)day.DayOfWeek, _dates.ZellerWeek(day.Year, day.Month, day.Day));
            if (day.Day == 1)
            {
                Assert.Equal(DateTime.DaysInMonth(day.Year, day.Month), _dates.MonthHaveDay(day.Month, day.Year));
            }
        }

        Assert.Equal((0, 0, null),
            (_dates.MonthHaveDay(0, 2024), _dates.MonthHaveDay(13, 2024), _dates.Week("monday")));
    }

    [Theory]
    [InlineData("1705320000000", "2024-01-15 13:00")]
    [InlineData("1721044800000", "2024-07-15 14:00")]
    [InlineData("1729989000000", "2024-10-27 02:30")]
    [InlineData("1729992600000", "2024-10-27 02:30")]
    public void Stamps_use_the_offset_of_their_own_instant(string stamp, string wallClock)
    {
        var zone = Environment.GetEnvironmentVariable("TZ");
        try
        {
            UseZone("Europe/Berlin");
            Assert.SkipUnless(TimeZoneInfo.Local.SupportsDaylightSavingTime, "This system has no time zone data.");
            var date = _dates.StampToDateTime(stamp);
            Assert.Equal((wallClock, stamp), ($"{date:yyyy-MM-dd HH:mm}", $"{_dates.DateToTimeStamp(date)}"));
        }
        finally
        {
            UseZone(zone);
        }
    }

    [Fact]
    public void Half_milliseconds_round_away_and_other_lengths_count_ticks()
    {
        int[] sinceEpoch = [4_999, 5_000, 25_000, -5_000];
        Assert.Equal([0, 1, 3, -1],
            sinceEpoch.Select(ticks => _dates.DateToTimeStamp(DateTime.UnixEpoch.AddTicks(ticks))));
        Assert.Equal(170_532, _dates.DateToTimeStamp(_dates.StampToDateTime("1705320000")));
        Assert.Throws<FormatException>(() => _dates.StampToDateTime("<html>"));
        Assert.Throws<FormatException>(() => _dates.GetTime("2024:5:1:15"));
    }

    [Theory]
    [InlineData("2024:5:1:15:30", "2024-05-01 16:00", true)]
    [InlineData("2024:5:1:15:30", "2024-05-01 15:59", false)]
    [InlineData("2024:5:1:3:59", "2024-05-01 04:00", true)]
    [InlineData("2024:5:1:0:0", "2024-05-01 03:59", false)]
    [InlineData("2024:5:1:16:30", "2024-05-01 23:00", false)]
    [InlineData("2024:5:1:16:30", "2024-05-02 03:00", true)]
    [InlineData("2024:5:1:17:0:x", "2024-05-02 03:59", false)]
    [InlineData("2024:4:30:23:0", "2024-05-01 00:00", true)]
    public void The_day_turns_at_four_and_at_sixteen(string old, string now, bool passed) =>
        Assert.Equal(passed, _dates.GetTime(old, DateTime.Parse(now, CultureInfo.InvariantCulture)));

    [Theory]
    [InlineData(0, true, "00:00")]
    [InlineData(65, false, "01m")]
    [InlineData(3599, true, "59m59s")]
    [InlineData(3600, true, "1h00m00s")]
    [InlineData(int.MaxValue, true, "596523h14m07s")]
    public void Countdowns_show_hours_only_when_there_are_any(int seconds, bool showSeconds, string text) =>
        Assert.Equal(text, TimeUtil.formatDate(seconds, "h", "m", "s", showSeconds));

    [Theory]
    [InlineData(-5000, "0minutesBefore")]
    [InlineData(3600, "1hoursBefore")]
    [InlineData(86400, "1daysBefore")]
    public void Passed_time_takes_the_largest_unit(int ago, string text) =>
        Assert.Equal(text, TimeUtil.GetTimePassedString(TimeUtil.GetServerTimeStampNow() - ago));

    static void UseZone(string? zone)
    {
        Environment.SetEnvironmentVariable("TZ", zone);
        TimeZoneInfo.ClearCachedData();
    }
}
