namespace Lumo.App.Panel;

/// <summary>What the server is told about this machine whenever the home screen loads.</summary>
public static class DeviceReport
{
    public static Task Send()
    {
        var (facts, zone) = (Device.Facts, Zone(TimeZoneInfo.Local, DateTime.UtcNow));
        return HttpManager.Instance.GetDeviceInfo(
            (int)BuildInfo.GetAppChannelCode(), $"{facts.Kind}\n{facts.Model}", facts.System,
            BuildInfo.Instance.Version, facts.Id, $"{Locale.Language}", zone);
    }

    /// <summary>The whole hours from UTC, a comma, and the name.</summary>
    public static string Zone(TimeZoneInfo zone, DateTime now) => $"{zone.GetUtcOffset(now).Hours},{zone.DisplayName}";
}
