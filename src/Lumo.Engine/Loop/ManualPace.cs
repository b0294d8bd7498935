using System.Diagnostics;

namespace Lumo.Engine;

/// <summary>
/// The pause between frames that are stepped by hand while something real is awaited. Frame time runs no faster than
/// real time while other threads work, and several times as fast while it is all that is waited for.
/// </summary>
static class ManualPace
{
    /// <summary>For what the pool does not show: bytes in a socket, a thread of its own, a child process.</summary>
    const int LeastMilliseconds = 2;

    static bool OthersWork
    {
        get
        {
            ThreadPool.GetMaxThreads(out var all, out _);
            ThreadPool.GetAvailableThreads(out var free, out _);
            return all - free > (Thread.CurrentThread.IsThreadPoolThread ? 1 : 0)
                || ThreadPool.PendingWorkItemCount > 0;
        }
    }

    public static void Rest(double frameLength)
    {
        var began = Stopwatch.GetTimestamp();
        do Thread.Sleep(LeastMilliseconds);
        while (OthersWork && Stopwatch.GetElapsedTime(began).TotalSeconds < frameLength);
    }
}
