using Lumo.NativeServices;

namespace Lumo;

// Starts the services of the platform, and tells of sign-ins.
public partial class ServiceCommon
{
    /// <summary>A service that fails does not hold up the others.</summary>
    public async Task InitServices()
    {
        EngineLog.Info("[ServiceCommon] INIT!");
        NativeProviders.AddLocalPlugIns();
        await Start(nameof(LumoAnalyticService), LumoAnalyticService.Instance.Init);
        await Start(nameof(LumoPushService), LumoPushService.Instance.Init);
        await Start(nameof(LumoShareService), LumoShareService.Instance.Init);
        await Start(nameof(LumoSignInService), LumoSignInService.Instance.Init);
        await Start(nameof(LumoAntiAddictionService), LumoAntiAddictionService.Instance.Init);
    }

    public void UpdateDeviceToken() =>
        HttpManager.Instance.UpdatePushToken(LumoPushService.Instance.GetDeviceToken()).Forget();

    public void SendLoginEvent(string userId) =>
        LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.APPTRACK_LOGIN, "userid", () => userId);

    static async Task Start(string service, Func<Task<bool>> init)
    {
        var started = false;
        try
        {
            started = await init();
        }
        catch (Exception e)
        {
            EngineLog.Exception(e);
        }

        if (started) EngineLog.Info($"[ServiceCommon] {service} init success");
        else EngineLog.Warn($"[ServiceCommon] {service} init failed");
    }
}
