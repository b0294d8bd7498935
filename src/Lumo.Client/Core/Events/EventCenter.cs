namespace Lumo;

/// <summary>
/// Events by name. Handlers added or removed during a dispatch count from the next one. Main thread only.
/// </summary>
public class EventCenter : Singleton<EventCenter>
{
    readonly Dictionary<string, Handler?> eventHandlers = [];

    public delegate void Handler(object? sender, Args args);

    public Dictionary<string, Handler?> EventHandlers => eventHandlers;

    /// <param name="onlyOne">Replaces the handlers that the event had.</param>
    public void AddEventListener(string eventName, Handler handler, bool onlyOne = false) =>
        eventHandlers[eventName] = onlyOne ? handler : eventHandlers.GetValueOrDefault(eventName) + handler;

    /// <summary>Removes the last occurrence of the handler.</summary>
    public void RemoveEventListener(string eventName, Handler handler)
    {
        if (eventHandlers.GetValueOrDefault(eventName) - handler is { } rest) eventHandlers[eventName] = rest;
        else eventHandlers.Remove(eventName);
    }

    public void RemoveAllEventListeners(string eventName) => eventHandlers.Remove(eventName);

    public void DispatchEvent(string eventName, object? sender = null, object? param = null)
    {
        if (!eventHandlers.TryGetValue(eventName, out var handlers)) return;
        if (handlers == null) eventHandlers.Remove(eventName);
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler(sender, new Args { eventName = eventName, param = param });
            }
            catch (Exception e)
            {
                EngineLog.Exception(e);
            }
        }
    }

    public void clean() => eventHandlers.Clear();

    public class Args : EventArgs
    {
        public string eventName = "";
        public object? param;
    }

    /// <summary>A bag of named values to pass as the parameter of an event.</summary>
    public class Param<T> : Dictionary<string, T>;
}
