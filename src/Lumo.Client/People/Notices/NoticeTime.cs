using System.Globalization;

namespace Lumo.App.Notice;

/// <summary>Times as short as they can be understood.</summary>
static class NoticeTime
{
    /// <summary>The hour of a time today, else the day.</summary>
    public static string Short(DateTime time) =>
        time.Date == DateTime.Today ? time.ToString("HH:mm", CultureInfo.InvariantCulture) : Day(time);

    /// <summary>With its year when that has passed.</summary>
    public static string Day(DateTime time) =>
        time.ToString(time.Year == DateTime.Today.Year ? "MM-dd" : "yyyy-MM-dd", CultureInfo.InvariantCulture);

    /// <param name="time">As the server writes it. What is no time stays away.</param>
    public static string Day(string? time) =>
        DateTime.TryParse(time, CultureInfo.InvariantCulture, out var read) ? Day(read) : "";

    /// <param name="time">As the server writes it. What is no time stays as it is.</param>
    public static string Short(string? time) =>
        DateTime.TryParse(time, CultureInfo.InvariantCulture, out var read) ? Short(read) : time ?? "";
}
