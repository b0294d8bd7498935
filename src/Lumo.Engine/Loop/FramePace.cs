using System.Diagnostics;

namespace Lumo.Engine;

/// <summary>Sleeps between frames so that they come at <see cref="Clock.TargetFps"/>.</summary>
sealed class FramePace
{
    const int PausedFps = 10;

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

        var early = _due - _watch.Elapsed.TotalSeconds;
        if (early > 0.001) Thread.Sleep((int)(early * 1000));

        var now = _watch.Elapsed.TotalSeconds;
        var passed = now - _last;
        _last = now;

        // Small errors of the sleep even out; after a long frame nothing is hurried to catch up.
        _due = Math.Max(_due + length, now);
        return (float)passed;
    }
}
