using System.Diagnostics;

namespace Lumo.Engine;

/// <summary>
/// Rests between frames so that they come at <see cref="Clock.TargetFps"/>. While they take next to no time, one comes
/// early when another thread has posted something: a start-up waits for many answers, one after another.
/// </summary>
sealed class FramePace
{
    const int PausedFps = 10;
    const double ShortFrame = 0.004;

    readonly Stopwatch _watch = Stopwatch.StartNew();
    double _due, _last;

    /// <summary>Waits until the next frame is due and answers how long the last one took.</summary>
    public float Next()
    {
        var length = 1.0 / (Loop.Paused ? PausedFps : Clock.TargetFps > 0 ? Clock.TargetFps : 60);
        if (Loop.Options.ManualClock)
        {
            ManualPace.Rest(length);
            return (float)length;
        }

        var ended = _watch.Elapsed.TotalSeconds;
        var early = TimeSpan.FromMilliseconds((int)((_due - ended) * 1000));
        if (early > TimeSpan.Zero)
        {
            if (Loop.Paused || ended - _last > ShortFrame) Thread.Sleep(early);
            else if (Loop.AwaitPosted(early)) _due = _watch.Elapsed.TotalSeconds;
        }

        var now = _watch.Elapsed.TotalSeconds;
        var passed = now - _last;
        _last = now;

        // Small errors of the sleep even out; after a long frame nothing is hurried to catch up.
        _due = Math.Max(_due + length, now);
        return (float)passed;
    }
}
