/*
 * Routes calls by event id to that event's agent, which AddHandler makes when it is missing.
 * Removing or firing under an unknown id does nothing, and no arguments are taken from the pool.
 */
namespace Orvin.Foundation.Event;

/// <summary>One agent for every event id that ever had a subscriber.</summary>
public class EventBroker : BaseObject, IEventBroker
{
    readonly Dictionary<int, EventAgent> _eventAgents = [];

    public void AddHandler(int eventId, EventHandler? handler) => GetOrAddEventAgent(eventId).AddHandler(handler);

    public void RemoveHandler(int eventId, EventHandler? handler) => GetEventAgent(eventId)?.RemoveHandler(handler);

    public void FireEvent<TSender, TTuple>(int eventId, TSender sender, TTuple args) where TTuple : struct =>
        GetEventAgent(eventId)?.FireEvent(sender, args);

    public EventAgent? GetEventAgent(int eventId) => _eventAgents.GetValueOrDefault(eventId);

    public EventAgent GetOrAddEventAgent(int eventId) =>
        GetEventAgent(eventId) ?? (_eventAgents[eventId] = new EventAgent(eventId));

    protected override void OnDestroy()
    {
        // Destroying an agent empties it, so one that a caller still holds keeps no handlers.
        foreach (var agent in _eventAgents.Values) agent.Destroy();
        _eventAgents.Clear();
    }
}
