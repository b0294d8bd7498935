using Lumo.App.Net;

namespace Lumo;

public enum AppMode { Development, Test, Release }

/// <summary>Calls from the connections into classes that do not exist yet. Each goes when its class comes.</summary>
static class Pending
{
    /// <summary>For `App.server`.</summary>
    public static ServerType Region => Settings.Get("region", "") == "oversea" ? ServerType.OverSea : ServerType.CN;

    /// <summary>For `AppUpdater.ProcessUpdate`.</summary>
    public static Task<bool> ProcessUpdate(WebCall request) => Task.FromResult(false);

    /// <summary>For `LumoNetworkManager.OnOtherDeviceLogin`.</summary>
    public static void OnOtherDeviceLogin() => EngineLog.Warn("The server no longer accepts the sign-in.");

    /// <summary>For the settings of the uploader.</summary>
    public static void UseStorage(StartUpMetaInfo info) => Storage = info;

    public static StartUpMetaInfo Storage { get; private set; } = new();
}
