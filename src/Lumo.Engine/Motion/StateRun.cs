namespace Lumo.Engine;

/// <summary>One stay in a state: its clips as they are mixed now, and its time.</summary>
sealed class StateRun
{
    Playhead _head;

    public AnimState State { get; private set; } = null!;

    /// <summary>Its part in the layer.</summary>
    public float Weight { get; set; }

    /// <summary>Never empty once chosen; the weights sum to 1.</summary>
    public List<(AnimClip Clip, float Weight)> Clips { get; } = [];

    public float Share => _head.Share;

    public double Passes => _head.Passes;

    /// <summary>
    /// Passes a second. Mixed clips keep in step; their rates are mixed, not their lengths, or a long idle would
    /// all but stop the legs of a slow walk.
    /// </summary>
    public float Rate { get; private set; }

    AnimClip Strongest { get; set; } = null!;

    public void Begin(AnimState state, float at) => (State, _head, Weight) = (state, new Playhead(at), 0);

    public void Choose(Animator animator)
    {
        Clips.Clear();
        Gather(State.Motion, 1, animator);
        var most = Rate = 0;
        foreach (var (clip, weight) in Clips)
        {
            Rate += weight / clip.PassLength;
            if (weight > most) (Strongest, most) = (clip, weight);
        }
    }

    /// <param name="stopAtEnd">The state is about to be left, so no new pass may begin.</param>
    public int Advance(float seconds, Animator animator, bool stopAtEnd, List<ClipEvent>? due)
    {
        var speed = State.Speed == 0 ? 1 : animator.GetFloat(State.Speed);
        var loops = !stopAtEnd && (Strongest.Loop || animator.GetBool(State.Repeat));
        return _head.Advance(seconds * speed * Rate, loops, Strongest, due);
    }

    /// <summary>How far the root of the rig has gone since an earlier share, so many rounds ago.</summary>
    public Vector3 Travel(RigPose pose, float from, int rounds)
    {
        var sum = Vector3.Zero;
        foreach (var (clip, weight) in Clips)
        {
            foreach (var root in pose.Roots)
            {
                var way = clip.PlaceOf(root, Share) - clip.PlaceOf(root, from)
                    + rounds * (clip.PlaceOf(root, 1) - clip.PlaceOf(root, 0));
                sum += weight * pose.ScaleOf(clip) * way.GetValueOrDefault();
            }
        }

        return sum;
    }

    void Gather(AnimMotion motion, float weight, Animator animator)
    {
        if (weight <= 0) return;
        if (motion.Parts.Length == 0)
        {
            Clips.Add((animator.Graph!.Resolve(motion.Clip!), weight));
            return;
        }

        var value = animator.GetFloat(motion.By);
        var upper = 0;
        while (upper < motion.At.Length - 1 && motion.At[upper] < value) upper++;
        var lower = Math.Max(upper - 1, 0);
        var share = Maths.Share(motion.At[lower], motion.At[upper], value);
        Gather(motion.Parts[lower], weight * (1 - share), animator);
        Gather(motion.Parts[upper], weight * share, animator);
    }
}
