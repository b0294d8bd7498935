/*
 * Tests the queue that carries callbacks from other threads to the main thread, along with its
 * repeating, fixed and timed callbacks. Each test queues work on the one shared CallbackUtil
 * instance and then runs frames, since callbacks are delivered only while the main loop turns. The
 * lists and counters they fill show order, number and thread.
 */
using InternalBus;

namespace Lumo.Client.Tests;

public class CallbackQueueTests : EngineTest
{
    /// <summary>Only a broken queue makes a thread wait this long.</summary>
    static readonly TimeSpan LongestWait = TimeSpan.FromMinutes(1);

    public CallbackQueueTests() => CallbackUtil.Init();

    static CallbackUtil Queue => CallbackUtil.Instance;

    [Fact]
    public void A_hundred_thousand_callbacks_from_eight_threads_run_once_each_and_in_order_on_the_main_thread()
    {
        const int Threads = 8, Each = 12_500;
        var heard = Enumerable.Range(0, Threads).Select(_ => new List<int>()).ToArray();
        var delivered = new int[Threads];
        var elsewhere = 0;
        Action<int, int> note = (thread, number) =>
        {
            if (!Loop.OnMainThread) Interlocked.Increment(ref elsewhere);
            heard[thread].Add(number);
            Interlocked.Increment(ref delivered[thread]);
        };

        var producers = Enumerable.Range(0, Threads).Select(thread => new Thread(() =>
        {
            for (var number = 0; number < Each; number++)
            {
                Queue.CallInMainThread(note, true, thread, number);

                // Waiting for earlier callbacks makes sure that draining and queueing overlap.
                if (number % 1000 != 999) continue;
                // At number 999 this waits until 500 callbacks have run, so some are still queued
                // when more are added. A thread that gives up leaves its list short, and the
                // comparison at the end fails.
                var awaited = number / 2;
                if (!SpinWait.SpinUntil(() => Volatile.Read(ref delivered[thread]) > awaited, LongestWait)) return;
            }
        })).ToList();
        // The main thread has to keep running frames instead of joining, because the producers
        // wait for deliveries that only it can make.
        producers.ForEach(producer => producer.Start());
        while (producers.Exists(producer => producer.IsAlive)) Frames();
        Frames(2);

        Assert.Equal(0, elsewhere);
        Assert.All(heard, numbers => Assert.True(numbers.SequenceEqual(Enumerable.Range(0, Each))));
    }

    [Theory]
    [InlineData("once")]
    [InlineData("repeating")]
    [InlineData("fixed")]
    public void A_callback_may_wait_for_a_thread_that_queues_more(string kind)
    {
        bool? joined = null;
        var later = 0;
        void WaitForProducer()
        {
            // Repeating and fixed callbacks come here again. Only the first call may start a
            // producer, or the count would exceed one.
            if (joined != null) return;
            var producer = new Thread(() =>
            {
                Queue.CallInMainThread(() => { later++; }, true);
                MonoDelegate.AddUpdateCallback(() => { });
                MonoDelegate.AddFixedUpdateCallback(() => { });
            });
            producer.Start();
            // The main thread blocks inside a callback. If the queue held a lock meanwhile, the
            // producer could not add its work and this would be false.
            joined = producer.Join(LongestWait);
        }

        if (kind == "fixed") Queue.AddFixedUpdate(WaitForProducer);
        else Queue.CallInMainThread(WaitForProducer, kind == "once");
        Frames(5);

        Assert.Equal((true, 1), (joined, later));
    }

    [Fact]
    public void Failures_and_unfit_arguments_are_logged_and_the_rest_runs()
    {
        List<string> ran = [];
        Queue.CallInMainThread<Action<string>>(text => throw new InvalidOperationException(text),
            true, "broken callback");
        Queue.CallInMainThread<Action<string>>(ran.Add, true);
        Queue.CallInMainThread(() => Queue.CallInMainThread<Action<string>>(ran.Add, true, "inner"), true);
        Queue.CallInMainThread<Action<string>>(ran.Add, true, "last");
        Frames(3);

        // What a callback queues goes behind what was already waiting, so "inner" comes after
        // "last".
        Assert.Equal(["last", "inner"], ran);
        ExpectLogged("broken callback");
        ExpectLogged("TargetParameterCountException");
    }

    [Fact]
    public void Removal_goes_by_equal_callbacks_and_spares_single_calls()
    {
        List<string> ran = [];
        var first = Queue;
        Queue.CallInMainThread<Action<string>>(ran.Add, false, "repeating");
        Queue.CallInMainThread<Action<string>>(ran.Add, true, "once");
        // A second Init has to keep the instance and all that is queued in it.
        CallbackUtil.Init();
        Frames(2);
        Queue.CallInMainThread<Action<string>>(ran.Add, true, "spared");
        // This delegate is a new object, but equal in target and method to those queued. It ends
        // the repeating call, while "spared" still runs once.
        Queue.RemoveCallInMainThread<Action<string>>(ran.Add);
        Frames(2);
        Assert.Same(first, Queue);
        Assert.Equal(["once", "repeating", "repeating", "spared"], ran);

        Queue.AddFixedUpdate(ran.Clear);
        Queue.AddFixedUpdate(ran.Clear);
        // One removal has to end both additions, as a single one left would empty the list.
        Queue.RemoveFixedUpdate(ran.Clear);
        Frames(5);
        Assert.NotEmpty(ran);
    }

    [Fact]
    public void Steady_callbacks_and_timers_allocate_nothing()
    {
        MonoDelegate.AddUpdateCallback(() => { });
        MonoDelegate.AddFixedUpdateCallback(() => { });
        Utilities.Timer.AddCallback(() => { }, 0.1f, false);
        Frames(30);
        // Measures again until a round allocates nothing, so that allocations from warming up do
        // not count.
        Until(() => AllocatedOver(100) == 0);
    }
}
