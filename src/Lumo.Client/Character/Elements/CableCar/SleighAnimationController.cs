using Com.Orvin.Protobuf.World;

namespace Lumo.World.Element;

/// <summary>A sleigh with reindeer, which run with it and are restless as soon as somebody sits in it.</summary>
public class SleighAnimationController : CableAnimationEvent
{
    static readonly int Runs = Animator.ParamId("run"), Rests = Animator.ParamId("idle");

    public Animator[] reindeers = [];

    public override void SetCableStatusAnimation(ElementViewStatus status)
    {
        base.SetCableStatusAnimation(status);
        var runs = status is ElementViewStatus.CableRunningA2B or ElementViewStatus.CableRunningB2A;
        foreach (var deer in reindeers) deer.SetBool(Runs, runs);
        if (!runs) ShowRiders(0);
    }

    public override void ShowRiders(int count)
    {
        foreach (var deer in reindeers) deer.SetBool(Rests, count > 0);
    }
}
