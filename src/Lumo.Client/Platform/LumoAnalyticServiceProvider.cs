namespace Lumo.NativeServices;

/// <summary>A value of an event, computed only when a provider asks for it.</summary>
public delegate string EventValueDelegate();

public class LumoAnalyticServiceProvider
{
    public virtual Task<bool> Init() => Task.FromResult(false);

    public virtual void LogEvent(string eventId, string key, EventValueDelegate value)
    {
    }

    public virtual void LogEvent(
        string eventId, string key1, EventValueDelegate value1, string key2, EventValueDelegate value2)
    {
    }

    public virtual void LogEvent(
        string eventId, string key1, EventValueDelegate value1, string key2, EventValueDelegate value2,
        string key3, EventValueDelegate value3)
    {
    }

    public virtual void LogEvent(
        string eventId, string key1, EventValueDelegate value1, string key2, EventValueDelegate value2,
        string key3, EventValueDelegate value3, string key4, EventValueDelegate value4)
    {
    }

    public virtual void LogEvent(string eventId, Dictionary<string, string> dict)
    {
    }

    public virtual void LogBeginPageView(string pageName)
    {
    }

    public virtual void LogEndPageView(string pageName)
    {
    }

    public virtual void LogSignIn(string userId)
    {
    }

    public virtual void LogSignOut()
    {
    }

    public virtual void PauseLog()
    {
    }

    public virtual void ResumeLog()
    {
    }
}
