namespace Lumo;

/// <summary>
/// Events by name. Handlers added or removed during a dispatch count from the next one. Main thread only.
/// </summary>
public class EventCenter : Singleton<EventCenter>
{
    readonly Dictionary<string, Handler?> _eventHandlers = [];

    public delegate void Handler(object? sender, Args args);

    public Dictionary<string, Handler?> EventHandlers => _eventHandlers;

    /// <param name="onlyOne">Replaces the handlers that the event had.</param>
    public void AddEventListener(string eventName, Handler handler, bool onlyOne = false) =>
        _eventHandlers[eventName] = onlyOne ? handler : _eventHandlers.GetValueOrDefault(eventName) + handler;

    /// <summary>Removes the last occurrence of the handler.</summary>
    public void RemoveEventListener(string eventName, Handler handler)
    {
        if (_eventHandlers.GetValueOrDefault(eventName) - handler is { } rest) _eventHandlers[eventName] = rest;
        else _eventHandlers.Remove(eventName);
    }

    public void RemoveAllEventListeners(string eventName) => _eventHandlers.Remove(eventName);

    public void DispatchEvent(string eventName, object? sender = null, object? param = null)
    {
        if (!_eventHandlers.TryGetValue(eventName, out var handlers)) return;
        if (handlers == null) _eventHandlers.Remove(eventName);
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

    public void clean() => _eventHandlers.Clear();

    public class Args : EventArgs
    {
        public string eventName = "";
        public object? param;
    }

    /// <summary>A bag of named values to pass as the parameter of an event.</summary>
    public class Param<T> : Dictionary<string, T>;
}
