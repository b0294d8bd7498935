using System.Diagnostics;

namespace Lumo.Engine;

/// <summary>A running time in nanoseconds that can stand still. It may be read on any thread.</summary>
public class MediaClock
{
    static long _frameBegan;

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

    static long Running =>
        Loop.Options.ManualClock ? (long)(Clock.Real * 1e9) : Stopwatch.GetElapsedTime(0).Ticks * 100;

    internal static void BeginFrame() => _frameBegan = Running;

    long At(long running)
    {
        lock (_gate) return Math.Max(0, (Paused ? _stoodSince : running) - _began);
    }
}
