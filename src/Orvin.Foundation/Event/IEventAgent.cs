/*
 * Subscribing to and firing one event, with the arguments packed in a struct.
 */
namespace Orvin.Foundation.Event;

public interface IEventAgent
{
    int EventId { get; }

    void AddHandler(EventHandler? handler);

    void RemoveHandler(EventHandler? handler);

    void FireEvent<TSender, TTuple>(TSender sender, TTuple args) where TTuple : struct;
}
