namespace Orvin.Foundation.Event;

/// <summary>Must not keep its argument: that goes back to the pool when the delivery ends.</summary>
public delegate void EventHandler(EventArgs args);

public class EventArgs : IBeAble
{
    public int EventId { get; private set; }

    public object? Sender { get; private set; }

    public static TEventArgs Acquire<TEventArgs>(int eventId, object? sender) where TEventArgs : EventArgs, new()
    {
        var args = GlobalPool.Get<TEventArgs>();
        args.EventId = eventId;
        args.Sender = sender;
        return args;
    }

    /// <summary>A tuple whose members are all none or zero needs no room: it gives a plain object.</summary>
    public static EventArgs Acquire<TTuple>(int eventId, object? sender, TTuple tuple) where TTuple : struct
    {
        if (EqualityComparer<TTuple>.Default.Equals(tuple, default)) return Acquire<EventArgs>(eventId, sender);
        var args = Acquire<EventArgs<TTuple>>(eventId, sender);
        args.Args = tuple;
        return args;
    }

    public static void Release(EventArgs args) => GlobalPool.Release(args);

    void IBeAble.Enable()
    {
    }

    void IBeAble.Disable()
    {
        EventId = 0;
        Sender = null;
    }
}

public class EventArgs<TTuple> : EventArgs where TTuple : struct
{
    public TTuple Args { get; internal set; }
}
