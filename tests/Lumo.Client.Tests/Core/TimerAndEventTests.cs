/*
 * Exercises the callback timers, the event centre and the dispatcher that reports application
 * events. Time is driven by hand, through Tick or the engine frames, so the firings can be counted
 * exactly. Handlers write to _heard and timers raise _fired, and the tests compare these with the
 * expected sequence.
 */
using InternalBus;
using Timer = Utilities.Timer;

namespace Lumo.Client.Tests;

public class TimerAndEventTests : EngineTest
{
    readonly List<string> _heard = [];
    int _fired;

    /// <summary>
    /// With period 0.5 and ticks of 0.3, the sum reaches 0.6 on the second tick, fires and restarts
    /// from zero, so the next firing is on the fourth.
    /// </summary>
    [Theory]
    [InlineData(0.5f, false, "0 1 1 2 2 3")]
    [InlineData(0.5f, true, "0 1 1 1 1 1")]
    [InlineData(0, false, "1 2 3 4 5 6")]
    public void Timers_drop_the_time_beyond_their_period(float period, bool once, string counts)
    {
        Timer.AddCallback(Fire, period, once);
        Timer.OutterUpdate(0);
        Assert.Equal(counts, string.Join(' ', Enumerable.Range(0, 6).Select(_ => Tick(0.3f))));
    }

    [Fact]
    public void Timers_pause_fail_and_end_with_their_host()
    {
        Timer.AddCallback(() => throw new InvalidOperationException("broken timer"), 0, true);
        Timer.AddCallback(Fire, 1, false);
        Timer.AddCallback(Fire, 1, false);
        // Fire is registered twice and Pause stops one registration, so the next tick adds one.
        // RemoveCallback below takes away both.
        Timer.Pause(Fire);
        Assert.Equal(1, Tick(1));
        Timer.Resume(Fire);
        Advance(1.1);
        Assert.Equal(3, _fired);
        Timer.RemoveCallback(Fire);
        Assert.Equal(3, Tick(5));

        Timer.AddCallback(Fire, 1, false);
        MonoDelegate.DestroyHiddeObject();
        Timer.Instance.ManuallyUpdate(5);
        Assert.Equal(3, _fired);
        ExpectLogged("broken timer");
    }

    [Fact]
    public void A_dispatch_survives_failures_and_changes_of_its_handlers()
    {
        var events = EventCenter.Instance;
        events.AddEventListener("e", (_, _) => throw new InvalidOperationException("broken handler"));
        events.AddEventListener("e", (_, _) => events.RemoveEventListener("e", Hear));
        events.AddEventListener("e", Hear);
        events.AddEventListener("e", Hear);
        // The second handler removes one Hear per round, but a running dispatch still reaches the
        // handlers it began with: two in round 1, one in round 2, none in round 3.
        for (var round = 1; round <= 3; round++) events.DispatchEvent("e", null, round);
        // Adding with onlyOne displaces the earlier handlers, so removing Hear afterwards leaves
        // the event centre empty.
        events.AddEventListener("e", Hear, onlyOne: true);
        events.DispatchEvent("e", null, 4);
        events.RemoveEventListener("e", Hear);

        Assert.Equal(["e 1", "e 1", "e 2", "e 4"], _heard);
        Assert.Empty(events.EventHandlers);
        ExpectLogged("broken handler");
    }

    [Fact]
    public void The_dispatcher_tells_of_focus_and_the_end_and_then_goes()
    {
        var dispatcher = MonoEventDispatcher.Instance;
        dispatcher.AddApplicationQuitEventHandler(Hear);
        InternalBus.EventCenter.Instance.AddEventListener(CommonEvent.BEFORE_APPLICATION_QUIT, Hear);
        InternalBus.EventCenter.Instance.AddEventListener(CommonEvent.APPLICATION_FOCUS, Hear);
        Frames();
        Loop.SetFocus(false);
        Loop.Quit();

        Assert.Equal(["APPLICATION_FOCUS False", "BEFORE_APPLICATION_QUIT ", "APPLICATION_QUIT "], _heard);
        Assert.False(dispatcher.Alive);
    }

    void Fire() => _fired++;

    void Hear(object? sender, EventCenter.Args args) => _heard.Add($"{args.eventName} {args.param}");

    /// <summary>
    /// Returns the running total since the test began, not the firings of this tick.
    /// </summary>
    int Tick(float seconds)
    {
        Timer.OutterUpdate(seconds);
        return _fired;
    }
}
