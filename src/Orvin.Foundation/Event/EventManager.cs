/*
 * Packs up to four arguments into a value tuple and passes them to its own EventBroker; a handler
 * reads them back with GetArgs.
 */
namespace Orvin.Foundation.Event;

/// <summary>
/// Publish and subscribe by numeric id, on one thread. <see cref="EventAgent"/> tells the rules of a delivery.
/// </summary>
public class EventManager : ModuleSingleton<EventManager, IModuleContainer>
{
    readonly EventBroker _eventBroker = new();

    public void AddHandler(int eventId, EventHandler? handler) => _eventBroker.AddHandler(eventId, handler);

    public void RemoveHandler(int eventId, EventHandler? handler) => _eventBroker.RemoveHandler(eventId, handler);

    /// <summary>
    /// The empty tuple equals its default, so the handlers get a plain EventArgs.
    /// </summary>
    public void FireEvent<TSender>(int eventId, TSender sender) =>
        _eventBroker.FireEvent(eventId, sender, ValueTuple.Create());

    /// <summary>
    /// The static type counts: firing 5 as an int packs a ValueTuple&lt;int&gt;, and
    /// GetArgs&lt;long&gt; then gives 0.
    /// </summary>
    public void FireEvent<TSender, T1>(int eventId, TSender sender, T1 a) =>
        _eventBroker.FireEvent(eventId, sender, ValueTuple.Create(a));

    public void FireEvent<TSender, T1, T2>(int eventId, TSender sender, T1 a, T2 b) =>
        _eventBroker.FireEvent(eventId, sender, (a, b));

    public void FireEvent<TSender, T1, T2, T3>(int eventId, TSender sender, T1 a, T2 b, T3 c) =>
        _eventBroker.FireEvent(eventId, sender, (a, b, c));

    public void FireEvent<TSender, T1, T2, T3, T4>(int eventId, TSender sender, T1 a, T2 b, T3 c, T4 d) =>
        _eventBroker.FireEvent(eventId, sender, (a, b, c, d));
}
