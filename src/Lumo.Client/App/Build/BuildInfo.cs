using Lumo.App.Net;

namespace Lumo;

/// <summary>What this package says about itself: its version and the distributor it was made for.</summary>
public class BuildInfo
{
    static BuildInfo? _instance;

    public string Version = "0", VersionCode = "0", BUILD_NUMBER = "0", DevPackageUpdateURL = "";

    [NonSerialized] readonly Dictionary<string, string> channelInfo = [];
    [NonSerialized] ChannelCode appChannelCode = ChannelCode.Undefined;

    static BuildInfo() => Loop.OnReset(() => _instance = null);

    public static BuildInfo Instance => _instance ??= GetBuildInfo().InitFromStreamingAssets();

    public static int GetIntVersionCode() => int.Parse(Instance.VersionCode);

    public static string GetChannel() => Instance.channelInfo.GetValueOrDefault("channel", "");

    public static ChannelCode GetAppChannelCode()
    {
        if (Instance.appChannelCode != ChannelCode.Undefined) return Instance.appChannelCode;
        return Instance.appChannelCode = DistributorChannel.CodeOf(GetChannel()) ?? (App.App.Region == ServerType.CN ? ChannelCode.China : ChannelCode.Global);
    }

    static BuildInfo GetBuildInfo() => (Assets.Load<TextAsset>("BuildInfo").OrNull() is { } file ? JsonText.Read<BuildInfo>(file.Text) : null) ?? new();

    BuildInfo InitFromStreamingAssets()
    {
        var file = Path.Combine(Folders.Packaged, "channelinfo");
        var text = File.Exists(file) ? File.ReadAllText(file) : null;
        if (string.IsNullOrEmpty(text))
        {
            EngineLog.Info(text == null ? "Channel info not found." : "Channel info is empty.");
            return this;
        }

        foreach (var line in text.Replace("\r", "").Split('\n'))
        {
            if (line.Split('=', StringSplitOptions.TrimEntries) is not [not "" and var key, .. var rest]) continue;
            channelInfo[key] = rest.FirstOrDefault("");
            EngineLog.Info($"Key:{key} ,Value:{channelInfo[key]}");
        }
        return this;
    }
}

/// <summary>Fixed addresses of a build. Discovery has replaced them.</summary>
public class BaseServerConfig
{
    public string? StartURL, StaticURL, AnnouncementURL, ActivityAnnouncementURL, StatisticsAddress;
}
