namespace Lumo.NativeServices;

/// <summary>The limit on play time, which each distributor provides for its own channel.</summary>
public class LumoAntiAddictionService : NativeService<LumoAntiAddictionService, LumoAntiAddictionServiceProvider>
{
    public Task<bool> Init()
    {
        ChooseProvider(KeepForThisChannel);
        EngineLog.Info($"[LumoAntiAddictionService] providerClass = {providerClass}");
        return provider?.Init() ?? Task.FromResult(false);
    }

    static bool KeepForThisChannel(LumoAntiAddictionServiceProvider candidate)
    {
        if (candidate.channelCode == BuildInfo.GetAppChannelCode()) return true;
        candidate.Destory();
        return false;
    }
}

public class LumoAntiAddictionServiceProvider
{
    public ChannelCode channelCode;

    public virtual Task<bool> Init() => Task.FromResult(false);

    public virtual void Destory()
    {
    }
}
