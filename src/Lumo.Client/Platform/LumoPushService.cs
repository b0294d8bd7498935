namespace Lumo.NativeServices;

public delegate void PushMessageReceivedDelegate(string sender, string message);

public class LumoPushService : NativeService<LumoPushService, LumoPushServiceProvider>
{
    public async Task<bool> Init()
    {
        if (ChooseProvider() is not { } chosen) return false;
        EngineLog.Info("[LumoPushService] Await provider init");
        return await chosen.Init();
    }

    /// <summary>A secret: it never goes to the log.</summary>
    public string? GetDeviceToken() => provider?.GetDeviceToken();

    public void RegisterMessageReceivedEvent(PushMessageReceivedDelegate eventDelegate) =>
        provider?.RegisterMessageReceivedEvent(eventDelegate);
}

public class LumoPushServiceProvider
{
    public virtual Task<bool> Init() => Task.FromResult(false);

    public virtual string? GetDeviceToken() => null;

    public virtual void RegisterMessageReceivedEvent(PushMessageReceivedDelegate eventDelegate)
    {
    }
}
