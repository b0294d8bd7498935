using System.Runtime.InteropServices;

namespace Lumo.Benchmarks;

/// <summary>The processor time of the calling thread, which other programs disturb less than the clock.</summary>
static class ThreadClock
{
    const int OfThread = 3;

    public static double Milliseconds => ClockGetTime(OfThread, out var time) == 0
        ? time.Seconds * 1000.0 + time.Nanoseconds / 1e6
        : throw new PlatformNotSupportedException();

    [DllImport("libc", EntryPoint = "clock_gettime")]
    static extern int ClockGetTime(int clock, out Time time);

    struct Time
    {
        public long Seconds, Nanoseconds;
    }
}
