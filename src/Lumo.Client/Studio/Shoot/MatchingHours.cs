using System.Globalization;
using System.Text.Json;

namespace Lumo;

/// <summary>When strangers can shoot together: times of the day, one after the other.</summary>
sealed class MatchingHours
{
    const string StoreKey = "CAN_MATCH_TIME";

    static readonly TimeSpan Day = TimeSpan.FromDays(1);

    readonly CanMatchTimeData[] _windows;

    MatchingHours(CanMatchTimeData[] windows) => _windows = windows;

    public bool IsEmpty => _windows is [];

    /// <summary>As the home screen has heard them last.</summary>
    public static MatchingHours Stored()
    {
        try
        {
            return new(JsonText.Read<CanMatchTimeData[]>(Prefs.Text(StoreKey, "[]")) ?? []);
        }
        catch (JsonException e)
        {
            EngineLog.Warn($"The matching times cannot be read. {e.Message}");
            return new([]);
        }
    }

    /// <param name="times">The server's list, as text.</param>
    public static void Store(string times) => Prefs.Set(StoreKey, times);

    /// <summary>Whether it is open, and for how long that stays so. Ask only when there are any.</summary>
    public (bool Open, TimeSpan Left) At(TimeSpan time)
    {
        foreach (var window in _windows)
        {
            if (time < window.Start) return (false, window.Start - time);
            if (time <= window.End) return (true, window.End - time);
        }

        return (false, _windows[0].Start + Day - time);
    }

    public override string ToString() => string.Join(" / ", _windows.Select(window => $"{window}"));

    sealed class CanMatchTimeData
    {
        public string startTime = "", endTime = "";

        internal TimeSpan Start => Parse(startTime);

        internal TimeSpan End => Parse(endTime);

        public override string ToString() => $"{Start:hh\\:mm}-{End:hh\\:mm}";

        /// <summary>What is no time counts as midnight.</summary>
        static TimeSpan Parse(string text) =>
            TimeSpan.TryParse(text, CultureInfo.InvariantCulture, out var time) ? time : TimeSpan.Zero;
    }
}
