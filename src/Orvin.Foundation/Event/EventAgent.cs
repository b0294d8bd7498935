namespace Orvin.Foundation.Event;

/// <summary>
/// The handlers of one event. Whatever is added, removed or fired during a delivery waits for its end and then happens
/// in order of arrival. A handler's exception ends the delivery and reaches the one who fired.
/// </summary>
public class EventAgent(int eventId) : BaseObject, IEventAgent
{
    readonly HashSet<EventHandler> _handlers = [];
    readonly Queue<OpInfo> _delayOps = [];
    bool _postingLock;

    enum OpType { Add, Remove, Fire }

    public int EventId { get; } = eventId;

    public void AddHandler(EventHandler? handler)
    {
        if (handler is not null) Submit(new OpInfo(OpType.Add, handler, null));
    }

    public void RemoveHandler(EventHandler? handler)
    {
        if (handler is not null) Submit(new OpInfo(OpType.Remove, handler, null));
    }

    public void FireEvent<TSender, TTuple>(TSender sender, TTuple args) where TTuple : struct =>
        Submit(new OpInfo(OpType.Fire, null, EventArgs.Acquire(EventId, sender, args)));

    protected override void OnDestroy()
    {
        _delayOps.Clear();
        _handlers.Clear();
    }

    void Submit(OpInfo op)
    {
        _delayOps.Enqueue(op);
        if (!_postingLock) Drain();
    }

    void Drain()
    {
        try
        {
            while (_delayOps.TryDequeue(out var op))
            {
                if (op.Type == OpType.Add) _handlers.Add(op.Action!);
                else if (op.Type == OpType.Remove) _handlers.Remove(op.Action!);
                else Deliver(op.Args!);
            }
        }
        finally
        {
            // Left over only when a handler threw: what waits still happens before the exception goes on.
            _postingLock = false;
            if (_delayOps.Count > 0) Drain();
        }
    }

    void Deliver(EventArgs args)
    {
        _postingLock = true;
        foreach (var handler in _handlers) handler(args);
        _postingLock = false;
        EventArgs.Release(args);
    }

    readonly record struct OpInfo(OpType Type, EventHandler? Action, EventArgs? Args);
}
