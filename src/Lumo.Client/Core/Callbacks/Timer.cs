using InternalBus;

namespace Utilities;

/// <summary>
/// Runs callbacks after a period, once or again and again. Time beyond the period is dropped. Main thread only.
/// </summary>
public class Timer : Component
{
    static Timer? _instance;

    readonly List<TimerInfo> _timers = [];

    public static Timer Instance => MonoDelegate.Hosted(ref _instance);

    public static void AddCallback(Action callback, float period, bool callOnce) =>
        Instance._timers.Add(new TimerInfo(callback, period, callOnce));

    /// <summary>Removes every timer of the callback.</summary>
    public static void RemoveCallback(Action callback) =>
        Instance._timers.RemoveAll(timer => timer.callback == callback);

    /// <summary>Advances the timers by hand, if there are any.</summary>
    public static void OutterUpdate(float seconds) => _instance.OrNull()?.ManuallyUpdate(seconds);

    /// <summary>Holds the first timer of the callback.</summary>
    public static void Pause(Action callback) => SetPaused(callback, true);

    public static void Resume(Action callback) => SetPaused(callback, false);

    public void ManuallyUpdate(float seconds)
    {
        if (seconds <= 0) return;

        // By position, since callbacks add and remove timers.
        for (var i = 0; i < _timers.Count; i++) _timers[i].Advance(seconds);
        _timers.RemoveAll(static timer => timer.Spent);
    }

    protected override void OnFrame() => ManuallyUpdate(Clock.Delta);

    static void SetPaused(Action callback, bool paused) =>
        _instance.OrNull()?._timers.Find(timer => timer.callback == callback)?.pause = paused;

    sealed class TimerInfo(Action callback, float period, bool callOnce)
    {
        public readonly Action callback = callback;
        public bool pause;
        float _timeElapsed;

        public bool Spent { get; private set; }

        public void Advance(float seconds)
        {
            if (pause || Spent) return;
            _timeElapsed += seconds;
            if (_timeElapsed < period) return;
            _timeElapsed = 0;
            Spent = callOnce;
            Loop.Guard(callback);
        }
    }
}
