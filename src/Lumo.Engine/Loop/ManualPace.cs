using System.Diagnostics;

namespace Lumo.Engine;

/// <summary>
/// The pause between frames that are stepped by hand while something real is awaited. Frame time runs no faster than
/// real time while other threads work or a web call is under way, and several times as fast while it is all that is
/// waited for.
/// </summary>
static class ManualPace
{
    /// <summary>For what the pool does not show: bytes in a socket, a thread of its own, a child process.</summary>
    const int LeastMilliseconds = 2;

    static int _calls;

    /// <summary>Another thread, or a peer that a web call waits for.</summary>
    public static bool OthersWork
    {
        get
        {
            if (Volatile.Read(ref _calls) > 0) return true;
            ThreadPool.GetMaxThreads(out var all, out _);
            ThreadPool.GetAvailableThreads(out var free, out _);
            return all - free > (Thread.CurrentThread.IsThreadPoolThread ? 1 : 0)
                || ThreadPool.PendingWorkItemCount > 0;
        }
    }

    public static void BeginCall() => Interlocked.Increment(ref _calls);

    public static void EndCall() => Interlocked.Decrement(ref _calls);

    public static void Rest(double frameLength)
    {
        var began = Stopwatch.GetTimestamp();
        do Thread.Sleep(LeastMilliseconds);
        while (OthersWork && Stopwatch.GetElapsedTime(began).TotalSeconds < frameLength);
    }
}
