using System.Diagnostics;

namespace Lumo.Engine;

/// <summary>
/// Lets the mix run at the pace of time: on a thread of its own, whether or not a device makes it heard; where frames
/// are stepped by hand, along with them. It rests while nothing sounds.
/// </summary>
static class SoundPace
{
    const double BlockSeconds = (double)SoundMix.BlockFrames / SoundMix.Rate;

    /// <summary>Seconds after the last sound. Opening a device takes longer than many a pause.</summary>
    const double Patience = 5;

    /// <summary>Blocks. What a sleeping computer has missed is not made up for.</summary>
    const int MostLate = 25;

    /// <summary>Blocks between two looks for a device, while there is none.</summary>
    const int SearchEvery = 300;

    const int PausedMilliseconds = 50;

    static readonly AutoResetEvent Woken = new(false);
    static bool _runs;
    static double _owed;

    static SoundPace() => Loop.OnReset(() => _owed = 0);

    static bool ByHand => Loop.Options.ManualClock;

    /// <summary>Something begins to sound. Main thread.</summary>
    public static void Wake()
    {
        if (ByHand) return;
        if (!_runs) SoundSystem.StartThread("Sound", Run);
        _runs = true;
        Woken.Set();
    }

    /// <summary>
    /// At the start of a frame, for the time since the last one: what code began then is heard from its beginning.
    /// </summary>
    public static void Advance(double seconds)
    {
        if (!ByHand) return;
        _owed = SoundMix.Busy ? _owed + seconds : 0;
        for (; _owed >= BlockSeconds - Clock.Tolerance; _owed -= BlockSeconds) SoundMix.Next();
    }

    static void Run()
    {
        while (true)
        {
            Woken.WaitOne();
            var speaker = OpenSpeaker();
            PlayUntilSilent(ref speaker);
            speaker?.Dispose();
        }
    }

    /// <summary>A run without a window makes no sound.</summary>
    static Speaker? OpenSpeaker() => Display.Output == Output.Window ? Speaker.Open() : null;

    static void PlayUntilSilent(ref Speaker? speaker)
    {
        var (began, heard, silent) = (Stopwatch.GetTimestamp(), 0L, 0);
        while (!ByHand && silent * BlockSeconds < Patience)
        {
            var due = (long)(Stopwatch.GetElapsedTime(began).TotalSeconds / BlockSeconds);
            if (Loop.Paused || due - heard > MostLate) heard = due;
            for (; heard < due; heard++)
            {
                silent = SoundMix.Busy ? 0 : silent + 1;
                var block = SoundMix.Next();
                speaker?.Play(block, late: heard + 1 < due);
                if (heard % SearchEvery != SearchEvery - 1 || speaker?.HasDevice == true) continue;
                speaker?.Dispose();
                speaker = OpenSpeaker();
            }

            var next = (heard + 1) * BlockSeconds - Stopwatch.GetElapsedTime(began).TotalSeconds;
            Thread.Sleep(Loop.Paused ? PausedMilliseconds : Math.Max(0, (int)Math.Ceiling(next * 1000)));
        }
    }
}
