namespace Lumo.NativeServices;

/// <summary>Takes the events named in <see cref="LumoAnalyticConsts"/>; without a provider they are dropped.</summary>
public class LumoAnalyticService : NativeService<LumoAnalyticService, LumoAnalyticServiceProvider>
{
    public Task<bool> Init() => ChooseProvider()?.Init() ?? Task.FromResult(false);

    public void LogEvent(string eventId, string key, EventValueDelegate value) =>
        provider?.LogEvent(eventId, key, value);

    public void LogEvent(
        string eventId, string key1, EventValueDelegate value1, string key2, EventValueDelegate value2) =>
        provider?.LogEvent(eventId, key1, value1, key2, value2);

    public void LogEvent(string eventId, string key1, EventValueDelegate value1, string key2, EventValueDelegate value2,
        string key3, EventValueDelegate value3) =>
        provider?.LogEvent(eventId, key1, value1, key2, value2, key3, value3);

    public void LogEvent(string eventId, string key1, EventValueDelegate value1, string key2, EventValueDelegate value2,
        string key3, EventValueDelegate value3, string key4, EventValueDelegate value4) =>
        provider?.LogEvent(eventId, key1, value1, key2, value2, key3, value3, key4, value4);

    public void LogEvent(string eventId, Dictionary<string, string> dict) => provider?.LogEvent(eventId, dict);

    public void LogBeginPageView(string pageName) => provider?.LogBeginPageView(pageName);

    public void LogEndPageView(string pageName) => provider?.LogEndPageView(pageName);

    public void LogSignIn(string userId) => provider?.LogSignIn(userId);

    public void LogSignOut() => provider?.LogSignOut();

    public void PauseLog() => provider?.PauseLog();

    public void ResumeLog() => provider?.ResumeLog();

    protected override void OnPaused(bool paused)
    {
        if (paused) PauseLog();
        else ResumeLog();
    }
}
