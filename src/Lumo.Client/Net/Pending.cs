namespace Lumo;

/// <summary>Calls from the connections into classes that do not exist yet. Each goes when its class comes.</summary>
static class Pending
{
    /// <summary>For `LumoNetworkManager.OnOtherDeviceLogin`.</summary>
    public static void OnOtherDeviceLogin() => EngineLog.Warn("The server no longer accepts the sign-in.");
}
