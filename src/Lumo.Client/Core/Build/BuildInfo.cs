using Lumo.App.Net;

namespace Lumo;

/// <summary>What this package says about itself: its version and the distributor it was made for.</summary>
public class BuildInfo
{
    static BuildInfo? _instance;

    public string Version = "0", VersionCode = "0", BUILD_NUMBER = "0", DevPackageUpdateURL = "";

    [NonSerialized] readonly Dictionary<string, string> _channelInfo = [];
    [NonSerialized] ChannelCode _appChannelCode = ChannelCode.Undefined;

    static BuildInfo() => Loop.OnReset(() => _instance = null);

    public static BuildInfo Instance => _instance ??= GetBuildInfo().InitFromStreamingAssets();

    public static int GetIntVersionCode() => int.Parse(Instance.VersionCode);

    public static string GetChannel() => Instance._channelInfo.GetValueOrDefault("channel", "");

    public static ChannelCode GetAppChannelCode()
    {
        if (Instance._appChannelCode != ChannelCode.Undefined) return Instance._appChannelCode;
        var ofRegion = App.App.Region == ServerType.CN ? ChannelCode.China : ChannelCode.Global;
        return Instance._appChannelCode = DistributorChannel.CodeOf(GetChannel()) ?? ofRegion;
    }

    static BuildInfo GetBuildInfo()
    {
        var file = Assets.Load<TextAsset>("BuildInfo");
        return file == null ? new() : JsonText.Read<BuildInfo>(file.Text) ?? new();
    }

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
            var pieces = line.Split('=', StringSplitOptions.TrimEntries);
            var key = pieces[0];
            if (key == "") continue;
            _channelInfo[key] = pieces.Length > 1 ? pieces[1] : "";
            EngineLog.Info($"Key:{key} ,Value:{_channelInfo[key]}");
        }
        return this;
    }
}
