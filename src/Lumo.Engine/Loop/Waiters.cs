namespace Lumo.Engine;

/// <summary>Everything that waits for a point of the frame, in the order in which it began to wait.</summary>
static class Waiters
{
    static readonly List<Waiter>[] _byPoint = [[], [], []];

    public static void Add(FramePoint point, Action next)
    {
        if (!Loop.OnMainThread) HandOver(point, next);
        else _byPoint[(int)point].Add(new Waiter(next, point == FramePoint.Continue ? Clock.Frame + 1 : 0, 0, false, default));
    }

    public static void AddTimed(double seconds, bool real, Action next, CancellationToken stop = default)
    {
        if (!Loop.OnMainThread) HandOver(seconds, real, next, stop);
        else _byPoint[(int)FramePoint.Continue].Add(new Waiter(next, 0, (real ? Clock.Real : Clock.Now) + seconds - Clock.Tolerance, real, stop));
    }

    public static void Continue(FramePoint point)
    {
        var waiters = _byPoint[(int)point];
        var (count, kept) = (waiters.Count, 0);
        for (var i = 0; i < count; i++)
        {
            var waiter = waiters[i];
            if (waiter.Due) Loop.Guard(waiter.Next);
            else waiters[kept++] = waiter;
        }
        waiters.RemoveRange(kept, count - kept);
    }

    public static void Clear()
    {
        foreach (var waiters in _byPoint) waiters.Clear();
    }

    // Methods of their own, so that the closures are made only on foreign threads.
    static void HandOver(FramePoint point, Action next) => Loop.Post(point == FramePoint.Continue ? next : () => Add(point, next));

    static void HandOver(double seconds, bool real, Action next, CancellationToken stop) => Loop.Post(() => AddTimed(seconds, real, next, stop));

    readonly record struct Waiter(Action Next, long Frame, double Time, bool Real, CancellationToken Stop)
    {
        public bool Due => Stop.IsCancellationRequested || (Clock.Frame >= Frame && !((Real ? Clock.Real : Clock.Now) < Time));
    }
}
