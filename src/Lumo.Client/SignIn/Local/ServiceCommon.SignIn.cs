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
        await Start(LumoAnalyticService.Instance, LumoAnalyticService.Instance.Init);
        await Start(LumoPushService.Instance, LumoPushService.Instance.Init);
        await Start(LumoShareService.Instance, LumoShareService.Instance.Init);
        await Start(LumoSignInService.Instance, LumoSignInService.Instance.Init);
        await Start(LumoAntiAddictionService.Instance, LumoAntiAddictionService.Instance.Init);
    }

    public void UpdateDeviceToken() =>
        HttpManager.Instance.UpdatePushToken(LumoPushService.Instance.GetDeviceToken()).Forget();

    public void SendLoginEvent(string userId) =>
        LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.APPTRACK_LOGIN, "userid", () => userId);

    static async Task Start<TService, TProvider>(NativeService<TService, TProvider> service, Func<Task<bool>> init)
        where TService : Component where TProvider : class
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

        var message = $"[ServiceCommon] {typeof(TService).Name} init {(started ? "success" : "failed")}";

        // A build without a provider does without the service; nothing is wrong with it.
        if (started || !service.HasProvider) EngineLog.Info(message);
        else EngineLog.Warn(message);
    }
}
