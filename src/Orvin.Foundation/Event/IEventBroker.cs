/*
 * The operations of IEventAgent for many events, the id being given with the call.
 */
namespace Orvin.Foundation.Event;

public interface IEventBroker
{
    void AddHandler(int eventId, EventHandler? handler);

    void RemoveHandler(int eventId, EventHandler? handler);

    void FireEvent<TSender, TTuple>(int eventId, TSender sender, TTuple args) where TTuple : struct;
}
