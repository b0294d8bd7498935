namespace Lumo;

/// <summary>Calls from the connections into classes that do not exist yet. Each goes when its class comes.</summary>
static class Pending
{
    /// <summary>For `LumoNetworkManager.OnOtherDeviceLogin`.</summary>
    public static void OnOtherDeviceLogin() => EngineLog.Warn("The server no longer accepts the sign-in.");

    /// <summary>For the id of `DataManager.userInfo`; none without a signed-in profile.</summary>
    public static long? UserId => long.TryParse(Prefs.Text(LocalDataStore.UserIdKey), out var id) ? id : null;
}
