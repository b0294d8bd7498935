/*
 * Checks the order in which an event manager delivers events, and how handlers may change the
 * subscriptions or fire again while a delivery is running. Handlers write what they receive to
 * _heard, and each test compares that list with the expected sequence.
 */
using Orvin.Foundation.Event;
using EventArgs = Orvin.Foundation.Event.EventArgs;

namespace Orvin.Foundation.Tests;

public class EventTests : EngineTest
{
    readonly List<string> _heard = [];
    readonly EventManager _events = new ModuleContainer().GetModule<EventManager>();

    [Fact]
    public void Changes_and_firings_during_a_delivery_wait_in_order()
    {
        _events.AddHandler(1, First);
        _events.AddHandler(1, Second);
        // The repeated handler and the null one below must have no effect: "second outer" is heard
        // only once.
        _events.AddHandler(1, Second);
        _events.AddHandler(1, null);
        _events.AddHandler(2, args => _heard.Add("other"));
        _events.FireEvent(1, "outer");

        Assert.Equal(["first outer", "other", "second outer", "second early", "late inner"], _heard);

        void First(EventArgs args)
        {
            _heard.Add($"first {args.Sender}");
            // Changes and firings for event 1 wait in one queue until "outer" has reached Second.
            // Then First is gone for "early", and Second is replaced by the late handler before
            // "inner".
            _events.RemoveHandler(1, First);
            _events.FireEvent(1, "early");
            _events.RemoveHandler(1, Second);
            _events.AddHandler(1, late => _heard.Add($"late {late.Sender}"));
            _events.FireEvent(1, "inner");
            // Event 2 is not being delivered, so it goes out at once and "other" precedes "second
            // outer".
            _events.FireEvent(2, this);
        }
    }

    [Fact]
    public void A_failing_handler_ends_its_pass_but_not_the_queue()
    {
        _events.AddHandler(1, Failing);
        _events.AddHandler(1, Second);
        // The exception reaches the caller and Second never hears "lost". The removal and "queued"
        // survive it and take effect ahead of "later".
        Assert.Throws<IOException>(() => _events.FireEvent(1, "lost"));
        _events.FireEvent(1, "later");
        Assert.Equal(["second queued", "second later"], _heard);

        void Failing(EventArgs args)
        {
            _events.RemoveHandler(1, Failing);
            _events.FireEvent(1, "queued");
            throw new IOException();
        }
    }

    [Fact]
    public void Arguments_are_read_by_their_exact_types()
    {
        _events.AddHandler(1, args =>
        {
            var isPlain = args.GetType() == typeof(EventArgs);
            _heard.Add($"{args.GetArgs<int>()} {args.GetArgs<int, string>()} {isPlain}");
        });
        _events.FireEvent(1, this, 5);
        _events.FireEvent(1, this, 5, "x");
        // A long is not converted, so asking for an int gives 0.
        _events.FireEvent(1, this, 5L);
        // A pair made only of default values arrives as a plain EventArgs, yet reads back the
        // same.
        _events.FireEvent(1, this, 0, (string?)null);
        Assert.Equal(["5 (0, ) False", "0 (5, x) False", "0 (0, ) False", "0 (0, ) True"], _heard);
    }

    [Fact]
    public void Firing_allocates_nothing_and_may_chain_without_end()
    {
        _events.AddHandler(1, args =>
        {
            // Each delivery fires the next with one less, down to 0. Since nested firings are
            // queued, 100,000 of them do not deepen the stack.
            if (args.GetArgs<int>() is > 0 and var left) _events.FireEvent(1, this, left - 1);
        });
        _events.FireEvent(1, this, 100_000);
        Assert.Equal(0, AllocatedOver(10, () => _events.FireEvent(1, this, 3)));
    }

    void Second(EventArgs args) => _heard.Add($"second {args.Sender}");
}
