using System.Runtime.ExceptionServices;

namespace Lumo.Engine;

/// <summary>
/// A few threads that do numbered jobs, lowest first, while the main thread uses the results. They are not the pool's:
/// a frame cannot queue behind a download. One batch runs at a time, and nothing is allocated for it.
/// </summary>
static class Crew
{
    /// <summary>The main thread, which is hand 0, and the others.</summary>
    public static readonly int Hands = Math.Clamp(Environment.ProcessorCount * 3 / 4, 1, 6);

    static readonly SemaphoreSlim Bell = new(0);
    static Work? _work;
    static bool[] _done = [];
    static int _count, _untaken;
    static ExceptionDispatchInfo? _failure;

    static Crew()
    {
        for (var hand = 1; hand < Hands; hand++) new Thread(Serve) { IsBackground = true, Name = "Crew" }.Start(hand);
    }

    public delegate void Work(int job, int hand);

    /// <summary>Must be followed by <see cref="Finish"/>.</summary>
    public static void Start(int count, Work work)
    {
        if (_done.Length < count) _done = new bool[count * 2];
        Array.Clear(_done);
        (_work, _count, _failure) = (work, count, null);
        Volatile.Write(ref _untaken, count);
        var wanted = Math.Min(count, Hands) - 1 - Bell.CurrentCount;
        if (wanted > 0) Bell.Release(wanted);
    }

    /// <summary>Lends a hand until the job is done. Throws what any job has thrown.</summary>
    public static void Await(int job)
    {
        WorkUntil(job);
        _failure?.Throw();
    }

    /// <summary>Lends a hand until all jobs are taken.</summary>
    public static void HelpOut()
    {
        while (DoNext(hand: 0))
        {
        }
    }

    /// <summary>For a job that builds on one with a lower number.</summary>
    public static void Follow(int job)
    {
        var spin = new SpinWait();
        while (!Volatile.Read(ref _done[job])) spin.SpinOnce(sleep1Threshold: -1);
    }

    /// <summary>After this no thread touches what the jobs read or write.</summary>
    public static void Finish()
    {
        for (var job = 0; job < _count; job++) WorkUntil(job);
        (_work, _count) = (null, 0);
    }

    static void WorkUntil(int job)
    {
        var spin = new SpinWait();
        while (!Volatile.Read(ref _done[job]))
        {
            if (!DoNext(hand: 0)) spin.SpinOnce(sleep1Threshold: -1);
        }
    }

    static void Serve(object? hand)
    {
        while (true)
        {
            if (!DoNext((int)hand!)) Bell.Wait();
        }
    }

    static bool DoNext(int hand)
    {
        if (Volatile.Read(ref _untaken) <= 0) return false;
        var behind = Interlocked.Decrement(ref _untaken);
        if (behind < 0) return false;
        var job = _count - 1 - behind;
        try
        {
            _work!(job, hand);
        }
        catch (Exception failure)
        {
            _failure = ExceptionDispatchInfo.Capture(failure);
        }

        Volatile.Write(ref _done[job], true);
        return true;
    }
}
