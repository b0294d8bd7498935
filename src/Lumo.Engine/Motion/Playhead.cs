namespace Lumo.Engine;

/// <summary>How far a clip has been played, in shares of its length.</summary>
struct Playhead(float at)
{
    bool _begun;

    /// <summary>In the present pass, 0 to 1.</summary>
    public float Share { get; private set; } = at > 1 ? at % 1 : Math.Max(at, 0);

    /// <summary>Over all passes; it also grows while the last pose is held.</summary>
    public double Passes { get; private set; } = at;

    /// <summary>Moves on, collects the clip's events on the way, and answers how often it came round.</summary>
    public int Advance(float step, bool loops, AnimClip clip, List<ClipEvent>? due)
    {
        var after = _begun ? Share : MathF.BitDecrement(Share);
        var end = Share + step;
        Passes += step;
        _begun |= step != 0;

        // A pass is over only beyond its end, so that a time of exactly 1 shows the last pose.
        var rounds = !loops || step == 0 ? 0 : (int)(step > 0 ? MathF.Ceiling(end) - 1 : MathF.Floor(end));
        Share = Maths.Clamp01(end - rounds);
        if (due == null || step <= 0) return rounds;

        for (var round = 0; round <= rounds; round++)
            clip.CollectEvents(round == 0 ? after : -1, round == rounds ? Share : 1, due);
        return rounds;
    }
}
