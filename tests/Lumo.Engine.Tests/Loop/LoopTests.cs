/*
 * Drives the frame loop by hand and checks what runs, when and for how long. Probes, callbacks and
 * Then append lines to _seen, so the order of that list shows which phase or object came first,
 * and a missing line shows what was held back. Other tests look at tasks, Clock or Loop.Quitting
 * instead. Set-up has to come before the Loop.Step, Frames or Advance call that is meant to see
 * it.
 */
using System.Collections;

namespace Lumo.Engine.Tests;

public class LoopTests : EngineTest
{
    readonly List<string> _seen = [];

    /// <summary>
    /// The waits and callbacks are registered in another order than the expected one, so the list
    /// can only match if the phases decide. A frame of 0.021 seconds is just long enough for one
    /// fixed step.
    /// </summary>
    [Fact]
    public void A_frame_runs_its_phases_in_order()
    {
        Probe.On(new SceneObject("a"), _seen);
        Then(Wait.FrameEnd(), "end");
        Tween.Call(0, () => _seen.Add("tween"));
        Then(Wait.Frame(), "wait");
        Then(Wait.Step(), "step wait");
        Loop.Post(() => _seen.Add("posted"));

        Loop.Step(0.021f);

        Assert.Equal(["a started", "a step", "step wait", "a frame", "posted", "wait", "tween", "a late", "a view",
            "end"], _seen);
    }

    [Fact]
    public void Class_order_goes_before_creation_and_newcomers_start_after_their_maker()
    {
        var maker = Probe.On(new SceneObject("maker"), _seen);
        maker.When = hook =>
        {
            // The newcomer is made inside the maker's started hook, so it starts second. Its order
            // of -1 still puts its frame hook ahead of the maker's within the same frame.
            if (hook == "started") new SceneObject("early").Add<EarlyProbe>().Seen = _seen;
        };

        Loop.Step(0.001f);

        Assert.Equal(["maker started", "early started", "early frame", "maker frame"], _seen.Take(4));
    }

    [Fact]
    public void Fixed_steps_add_up_to_scaled_time_whatever_the_frames_are()
    {
        Probe.On(new SceneObject("a"), _seen);
        // The counts fit 50 steps a second and a frame that counts for at most one second: 0.007 +
        // 0.5 + 0.013 + 1 + 0.48 = 2, plus half of the last second, gives 2.5 seconds or 125
        // steps. Clock.Real takes the long frame in full: 6 + 1 = 7.
        foreach (var length in new[] { 0.007f, 0.5f, 0.013f, 5f, 0.48f }) Loop.Step(length);
        Clock.Scale = 0.5f;
        Advance(1);

        Assert.Equal(125, _seen.Count(line => line == "a step"));
        Assert.Equal(7, Clock.Real, 3);
    }

    [Fact]
    public void A_failing_hook_is_logged_once_with_its_path_and_the_others_go_on()
    {
        Probe.On(new SceneObject("bad", new SceneObject("root").Node), []).When = hook =>
        {
            if (hook == "frame") throw new FormatException("broken");
        };
        Probe.On(new SceneObject("good"), _seen);

        Frames(100);

        ExpectLogged("[root/bad Probe] System.FormatException: broken");
        Assert.Single(Logged);
        Assert.Equal(100, _seen.Count(line => line == "good frame"));
    }

    [Fact]
    public void Timed_waits_end_on_time_and_cancelled_ones_end_normally()
    {
        using var stop = new CancellationTokenSource();
        var (second, endless, cancelled) =
            (Wait.Seconds(1), Wait.Seconds(int.MaxValue), Wait.Seconds(100, stop: stop.Token));
        // A second is 60 frames here, so the wait is open after 59 and done after one more. The
        // cancelled wait must end as a success, so whoever awaits it gets no exception.
        Frames(59);
        Assert.False(second.IsCompleted);

        stop.Cancel();
        Frames();

        Assert.Equal(
            [true, false, true], new[] { second, endless, cancelled }.Select(task => task.IsCompletedSuccessfully));
    }

    [Fact]
    public void Awaits_lead_to_the_main_thread()
    {
        Assert.True(Finish(Task.Run(async () =>
        {
            await Wait.Frame();
            return Loop.OnMainThread;
        })));
        Assert.True(Finish(AfterWorker()));

        // The left operand runs first: it is true if the function ran off the main thread. The
        // right one is read after the await has resumed, so it tells where the continuation
        // landed.
        static async Task<bool> AfterWorker() => !await Wait.OnWorker(() => Loop.OnMainThread) && Loop.OnMainThread;
    }

    [Fact]
    public void A_routine_outlasts_disabling_but_not_deactivation()
    {
        var probe = Probe.On(new SceneObject("a"), []);
        var task = new TaskCompletionSource();
        var routine = probe.Run(Steps());
        Assert.Equal(["first"], _seen);

        probe.Enabled = false;
        Frames(3);
        Assert.Equal(["first", "inner"], _seen);
        task.SetResult();
        Frames();
        // Deactivating ends the routine during its one-second wait, and activating again must not
        // revive it.
        probe.Object.Active = false;
        probe.Object.Active = true;
        Advance(2);

        Assert.Equal(["first", "inner", "task"], _seen);
        Assert.False(routine.Running);

        IEnumerator Steps()
        {
            _seen.Add("first");
            yield return Inner();
            yield return task.Task;
            _seen.Add("task");
            yield return Yield.Seconds(1);
            _seen.Add("too late");
        }

        IEnumerator Inner()
        {
            yield return 0;
            _seen.Add("inner");
        }
    }

    [Fact]
    public void A_pause_is_one_notice_and_no_frames_and_after_quit_nothing_is_made()
    {
        Probe.On(new SceneObject("a"), _seen);
        // Not paused yet, so this call gives no notice; neither does the second SetPaused(true).
        Loop.SetPaused(false);
        Loop.SetPaused(true);
        Loop.SetPaused(true);
        Frames(3);
        Loop.SetPaused(false);
        Loop.Quit();

        Assert.Equal(["a paused True", "a paused False", "a quit"], _seen);
        Assert.True(new SceneObject("late").Add<Probe>() == null);
    }

    [Fact]
    public void A_closed_window_waits_for_what_is_being_saved_but_not_for_ever()
    {
        var saving = new TaskCompletionSource<bool>();
        Loop.Finish(saving.Task).Forget();
        Loop.Close();
        Advance(1);
        Assert.False(Loop.Quitting);
        saving.SetResult(true);
        Frames(2);
        Assert.True(Loop.Quitting);

        Loop.Reset();
        Loop.MayClose = () => Task.FromResult(false);
        Loop.Close();
        Assert.False(Loop.Quitting);
        Loop.MayClose = null;
        Loop.Finish(new TaskCompletionSource<bool>().Task).Forget();
        Loop.Close();
        // The task never ends, so only a time limit can let the loop quit. The two halves of the
        // test place that limit between 1 and 6 seconds.
        Advance(6);
        Assert.True(Loop.Quitting);
    }

    [Fact]
    public void A_double_click_on_close_still_asks()
    {
        Loop.MayClose = () => new TaskCompletionSource<bool>().Task;
        Loop.Close();
        Advance(0.2f);
        // Comes 0.2 seconds after the first request and must not count as insisting. The third,
        // two seconds later, quits although the question is still unanswered.
        Loop.Close();
        Assert.False(Loop.Quitting);
        Advance(2);
        Loop.Close();
        Assert.True(Loop.Quitting);
    }

    [Fact]
    public void Hooks_waits_and_tweens_allocate_nothing()
    {
        var node = new SceneObject("a").Add<Probe>().Node;
        node.ScaleTo(new Vector3(2), 1).Loops(-1, LoopMode.BackAndForth);
        node.Every(0, 0.1f, () => node.Position += Vector3.UnitX);
        Forever().Forget();

        Assert.Equal(0, AllocatedOver(600));

        static async Task Forever()
        {
            while (true) await Wait.Frame();
        }
    }

    async void Then(FrameWait wait, string line)
    {
        // Everything up to here runs during the call to Then; the line is added only when the loop
        // resumes the wait.
        await wait;
        _seen.Add(line);
    }

    [Order(-1)]
    class EarlyProbe : Probe;
}
