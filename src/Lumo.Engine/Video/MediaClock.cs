using System.Diagnostics;

namespace Lumo.Engine;

/// <summary>A running time in nanoseconds that can stand still. It may be read on any thread.</summary>
public class MediaClock
{
    /// <summary>
    /// A frame that takes longer, in nanoseconds, was none: the whole program stood still, as when the machine sleeps,
    /// and so did all that these clocks measure.
    /// </summary>
    const long LongestFrame = 5_000_000_000;

    static long _frameBegan, _asleep;

    readonly Lock _gate = new();
    long _began = Running, _stoodSince;

    public long Now => At(Running);

    public bool Paused
    {
        get;
        set
        {
            lock (_gate)
            {
                if (field == value) return;
                field = value;
                if (value) _stoodSince = Running;
                else _began += Running - _stoodSince;
            }
        }
    }

    /// <summary>When the present frame began: its picture and the sounds that it starts belong together.</summary>
    internal long Frame => At(_frameBegan);

    static long Running => OnWall - Volatile.Read(ref _asleep);

    static long OnWall =>
        Loop.Options.ManualClock ? (long)(Clock.Real * 1e9) : Stopwatch.GetElapsedTime(0).Ticks * 100;

    static MediaClock() => Loop.OnReset(() => (_frameBegan, _asleep) = (0, 0));

    internal static void BeginFrame()
    {
        var passed = Running - _frameBegan;
        if (_frameBegan > 0 && passed > LongestFrame) Volatile.Write(ref _asleep, _asleep + passed);
        _frameBegan = Running;
    }

    long At(long running)
    {
        lock (_gate) return Math.Max(0, (Paused ? _stoodSince : running) - _began);
    }
}
