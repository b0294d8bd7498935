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

    /// <summary>
    /// The time limit of a call. Where many programs share the machine, both clocks have to run out: the frames of this
    /// one tell how much of the machine it gets.
    /// </summary>
    /// <param name="limit">As long as it may take.</param>
    /// <param name="call">Cancelled then. Whoever cancels it earlier ends the wait.</param>
    public static async Task CancelAfter(TimeSpan limit, CancellationTokenSource call)
    {
        var (end, ended) = (Clock.Real + limit.TotalSeconds, call.Token);
        try
        {
            await Task.Delay(limit, ended).ConfigureAwait(false);
            while (Clock.Real < end) await Task.Delay(LeastMilliseconds, ended).ConfigureAwait(false);
            await call.CancelAsync().ConfigureAwait(false);
        }
        catch (Exception over) when (over is OperationCanceledException or ObjectDisposedException)
        {
            // The call has ended.
        }
    }

    public static void Rest(double frameLength)
    {
        var began = Stopwatch.GetTimestamp();
        Loop.Options.Resting?.Invoke(TimeSpan.FromSeconds(frameLength));
        do Thread.Sleep(LeastMilliseconds);
        while (OthersWork && Stopwatch.GetElapsedTime(began).TotalSeconds < frameLength);
    }
}
