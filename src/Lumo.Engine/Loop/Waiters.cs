namespace Lumo.Engine;

/// <summary>Everything that waits for a point of the frame, in the order in which it began to wait.</summary>
static class Waiters
{
    static readonly List<Waiter>[] _byPoint = [[], [], []];

    public static void Add(FramePoint point, Action next)
    {
        if (!Loop.OnMainThread)
        {
            HandOver(point, next);
            return;
        }

        var firstFrame = point == FramePoint.Continue ? Clock.Frame + 1 : 0;
        _byPoint[(int)point].Add(new Waiter(next, firstFrame, Time: 0, Real: false, Stop: default));
    }

    public static void AddTimed(double seconds, bool real, Action next, CancellationToken stop = default)
    {
        if (!Loop.OnMainThread)
        {
            HandOver(seconds, real, next, stop);
            return;
        }

        var end = Now(real) + seconds - Clock.Tolerance;
        _byPoint[(int)FramePoint.Continue].Add(new Waiter(next, Frame: 0, end, real, stop));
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

    static double Now(bool real) => real ? Clock.Real : Clock.Now;

    // Methods of their own, so that the closures are made only on foreign threads.
    static void HandOver(FramePoint point, Action next) =>
        Loop.Post(point == FramePoint.Continue ? next : () => Add(point, next));

    static void HandOver(double seconds, bool real, Action next, CancellationToken stop) =>
        Loop.Post(() => AddTimed(seconds, real, next, stop));

    readonly record struct Waiter(Action Next, long Frame, double Time, bool Real, CancellationToken Stop)
    {
        // Written so that a time which is no number is due at once.
        public bool Due => Stop.IsCancellationRequested || (Clock.Frame >= Frame && !(Now(Real) < Time));
    }
}
