using System.Globalization;

namespace Lumo.Server.Data;

/// <summary>
/// The database as it was on the last days of use. Their names begin with a number that only grows, since the days may
/// come from a wrong clock: "000012.2026-12-27.db". Those without one are from earlier versions.
/// </summary>
internal sealed class SafetyCopies(DataFolder folder)
{
    const int DaysKept = 7;

    /// <summary>The newest first.</summary>
    public IReadOnlyList<(int Number, DateOnly Day, string Path)> All =>
        [.. Directory.GetFiles(folder["copies"], "*.db").Select(Describe).OrderDescending()];

    /// <summary>Where the copy of this day belongs. That of another day never lies there.</summary>
    public string PlaceFor(DateTime now)
    {
        var (last, today) = (All.FirstOrDefault(), DateOnly.FromDateTime(now));
        if (last.Number > 0 && last.Day == today) return last.Path;
        return Path.Combine(folder["copies"], $"{last.Number + 1:D6}.{today:yyyy-MM-dd}.db");
    }

    /// <summary>
    /// Who was erased is still in the older ones, so they also go for their age, with those from before a migration. The two
    /// newest stay, however old they are: one may be damaged.
    /// </summary>
    public void RemoveOld(DateTime now)
    {
        var end = now.AddDays(-DaysKept);
        foreach (var (place, copy) in All.Index().Skip(2))
        {
            if (place >= DaysKept || copy.Day <= DateOnly.FromDateTime(end)) File.Delete(copy.Path);
        }

        var migrated = Directory.GetFiles(Path.GetDirectoryName(folder["lumo.db"])!, "lumo.db.version*");
        foreach (var old in migrated.Where(path => File.GetLastWriteTime(path) < end)) File.Delete(old);
    }

    static (int Number, DateOnly Day, string Path) Describe(string path)
    {
        var parts = Path.GetFileNameWithoutExtension(path).Split('.');
        var isDay = DateOnly.TryParseExact(parts[^1], "yyyy-MM-dd", CultureInfo.InvariantCulture, default, out var day);
        return (parts.Length > 1 && int.TryParse(parts[0], out var number) ? number : 0, isDay ? day : default, path);
    }
}
