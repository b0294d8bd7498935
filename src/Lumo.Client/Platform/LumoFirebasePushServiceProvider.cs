namespace Lumo.NativeServices;

/// <summary>Gets the device token from the platform's plug-in. Push messages are not handed on.</summary>
public class LumoFirebasePushServiceProvider : LumoPushServiceProvider
{
    public const string PlugInClass = "com.orvin.lumofirebasepush.LumoFirebasePushManager";

    const float PollSeconds = 0.1f, pushTimeOut = 5;

    string _deviceToken = "";

    public override async Task<bool> Init()
    {
        if (PlugIns.Find(PlugInClass)?.Call("getInstance") is not IPlugIn manager) return false;
        manager.Call("init");
        for (var (waited, ready) = (0f, false); !ready;)
        {
            EngineLog.Info("[LumoFirebasePushServiceProvider] Init attempt 2");
            ready = manager.Call("getInitialized") is true;
            await Wait.Seconds(PollSeconds);
            waited += PollSeconds;
            if (waited > pushTimeOut) return false;
        }

        _deviceToken = manager.Call("getDeviceToken") as string ?? "";
        return true;
    }

    public override string? GetDeviceToken() => _deviceToken;
}
