namespace Lumo.Engine;

/// <summary>
/// One layer of one animator. The present state fades in over all earlier ones, which play on with the clips they had;
/// so a blend can be interrupted, and a state can follow itself with another clip, without a jump.
/// </summary>
sealed class LayerRun
{
    const int MostRuns = 4;

    readonly Animator _animator;
    readonly Stack<StateRun> _spare = [];
    float _fade, _faded;

    public LayerRun(Animator animator, AnimLayer layer)
    {
        (_animator, Layer, Weight) = (animator, layer, layer.Weight);
        for (var i = 0; i < MostRuns; i++) _spare.Push(new StateRun());
        Enter(layer.First, 0, 0);
    }

    public AnimLayer Layer { get; }

    public float Weight { get; set; }

    /// <summary>The present one last.</summary>
    public List<StateRun> Runs { get; } = new(MostRuns);

    public StateRun Present => Runs[^1];

    /// <summary>Rises whenever a state is entered.</summary>
    public int Entries { get; private set; }

    public void Enter(AnimState state, float seconds, float at)
    {
        if (seconds <= 0) Drop(Runs.Count);
        else if (Runs.Count == MostRuns) DropFaintest();
        Runs.Add(_spare.Pop());
        Present.Begin(state, at);
        Present.Choose(_animator);
        Present.Weight = Runs.Count == 1 ? 1 : 0;
        (_fade, _faded) = (seconds, 0);
        Entries++;
    }

    /// <summary>Answers the root motion, if a pose is given to measure it.</summary>
    public Vector3 Advance(float seconds, List<ClipEvent> due, RigPose? travelling)
    {
        Fade(Math.Abs(seconds));
        Present.Choose(_animator);
        var travel = Vector3.Zero;
        foreach (var run in Runs)
        {
            var (present, from) = (run == Present, run.Share);
            var leaving = present && OpenWay(atEnd: true) is { AtEnd: true };
            var rounds = run.Advance(seconds, _animator, leaving, present && Weight > 0 ? due : null);
            if (travelling != null) travel += run.Weight * run.Travel(travelling, from, rounds);
        }

        return travel;
    }

    public void TakeTransition()
    {
        if (OpenWay(atEnd: Present.Share >= 1) is not { } way) return;
        foreach (var condition in way.Conditions)
        {
            if (condition.Trigger) _animator.Unfire(condition.Parameter);
        }

        Enter(way.To, way.Fade, 0);
    }

    AnimTransition? OpenWay(bool atEnd)
    {
        foreach (var way in Present.State.Ways)
        {
            if ((atEnd || !way.AtEnd) && Hold(way.Conditions)) return way;
        }

        return null;
    }

    bool Hold(AnimCondition[] conditions)
    {
        foreach (var (parameter, above, limit, _) in conditions)
        {
            var value = _animator.GetFloat(parameter);
            if (!(above ? value > limit : value < limit)) return false;
        }

        return true;
    }

    void Fade(float seconds)
    {
        if (Runs.Count == 1) return;
        _faded += seconds;
        var share = Maths.Share(0, _fade, _faded);
        var weight = share * share * (3 - 2 * share);
        if (weight >= 1) Drop(Runs.Count - 1);
        else ScaleAll((1 - weight) / (1 - Present.Weight));
        Present.Weight = Math.Min(weight, 1);
    }

    void ScaleAll(float factor)
    {
        foreach (var run in Runs) run.Weight *= factor;
    }

    void Drop(int oldest)
    {
        for (var i = 0; i < oldest; i++) _spare.Push(Runs[i]);
        Runs.RemoveRange(0, oldest);
    }

    void DropFaintest()
    {
        var faintest = Runs[0];
        foreach (var run in Runs)
        {
            if (run.Weight < faintest.Weight) faintest = run;
        }

        Runs.Remove(faintest);
        _spare.Push(faintest);
        ScaleAll(1 / (1 - faintest.Weight));
    }
}
