/*
 * Compares the engine's feed with the one drawn by hand on the same posts, then checks that still
 * and tweened screens allocate nothing. The two are timed in turn within each frame, so that a
 * disturbance of the machine is likely to touch both. The order of the later checks matters,
 * because the tween keeps the screen moving once it has begun.
 */
namespace Lumo.Benchmarks.Frames;

/// <summary>Scrolls a feed in the engine and, frame by frame in turn, the same feed drawn by hand.</summary>
sealed class FramesRun : ITimedRun
{
    const int WarmUp = 120, Timed = 600;
    const float PixelsPerFrame = 90;

    public string Name => "frames";

    public string About => "a scrolling feed against Skia by hand; allocation of still and moving screens. "
        + "A folder as argument gets both pictures";

    public bool Run(string[] arguments)
    {
        using var bench = new Bench();
        Console.WriteLine($"{Display.Driver}, {Display.Size.Width} x {Display.Size.Height}");
        var posts = Post.Samples(200);
        var feed = new Feed(posts);
        var byHand = new FeedByHand(posts);
        List<double> ours = [], theirs = [];
        for (var frame = 0; frame < WarmUp + Timed; frame++)
        {
            // The last frame is 719 and its position 64710, in post 64 of 200, so the feed never
            // runs into its end.
            var position = frame * PixelsPerFrame;
            var engine = Bench.Time(() =>
            {
                // Set inside the timed action, so that refilling cells counts as part of the
                // frame.
                feed.Position = position;
                Loop.Step();
            });
            var hand = Bench.Time(() => byHand.Draw(position));
            if (frame < WarmUp) continue;
            ours.Add(engine);
            theirs.Add(hand);
        }

        if (arguments is [var folder])
        {
            File.WriteAllBytes(Path.Combine(folder, "engine.png"), Screen.Capture().ToPng());
            // Both were last drawn at the same position, so the two pictures can be laid side by
            // side.
            File.WriteAllBytes(Path.Combine(folder, "by-hand.png"), byHand.Target.ToPng());
        }

        var kept = Bench.Report("Scrolling feed, median frame", Bench.Percentile(ours, 50), "ms", 8);
        Bench.Report("Scrolling feed, 95th percentile", Bench.Percentile(ours, 95), "ms");
        Bench.Report("The same by hand, median frame", Bench.Percentile(theirs, 50), "ms");
        var ratio = Bench.Percentile(ours, 50) / Bench.Percentile(theirs, 50);
        kept &= Bench.Report("Engine against by hand", ratio, "times", 1.5);
        kept &= Bench.Report($"Still screen, allocated in {Timed} frames", Bench.Allocated(Timed), "bytes", 0);
        Bench.Report("Still screen, one frame", Bench.Time(() => Loop.Step()), "ms");
        // Has to follow the measurements of the still screen, as it starts the movement.
        feed.Root.MoveXTo(300, 0.25f).Loops(-1, LoopMode.BackAndForth);
        return kept & Bench.Report($"Running tween, allocated in {Timed} frames", Bench.Allocated(Timed), "bytes", 0);
    }
}
