using Handler = Lumo.EventCenter.Handler;

namespace InternalBus;

/// <summary>
/// An event centre of its own that lives and ends with the hidden object of <see cref="MonoDelegate"/>.
/// </summary>
public class EventCenter : Component
{
    static EventCenter? _instance;

    readonly Lumo.EventCenter _events = new();

    public static EventCenter Instance => MonoDelegate.Hosted(ref _instance);

    public Dictionary<string, Handler?> EventHandlers => _events.EventHandlers;

    public void AddEventListener(string eventName, Handler handler, bool onlyOne = false) =>
        _events.AddEventListener(eventName, handler, onlyOne);

    public void RemoveEventListener(string eventName, Handler handler) =>
        _events.RemoveEventListener(eventName, handler);

    public void RemoveAllEventListeners(string eventName) => _events.RemoveAllEventListeners(eventName);

    public void DispatchEvent(string eventName, object? sender = null, object? param = null) =>
        _events.DispatchEvent(eventName, sender, param);

    public void clean() => _events.clean();
}
