using Com.Orvin.Protobuf.World;
using Lumo.Interaction;

namespace Lumo.World.Element;

/// <summary>Goes with the clips of a cable car, and reports the end of each run.</summary>
public class CableAnimationEvent : Component
{
    /// <summary>Metres from the floor to the bench.</summary>
    const float BenchHeight = 0.48f;

    /// <summary>With the side that it has reached.</summary>
    public event Action<ElementViewStatus>? OnArrive;

    /// <summary>Where it stands, or where it is going.</summary>
    protected ElementViewStatus Goal { get; private set; }

    /// <summary>An event at the end of the clips of both runs.</summary>
    public void AnimationEndEvent() => OnArrive?.Invoke(Goal);

    public virtual void SetCableStatusAnimation(ElementViewStatus status) => Goal = status switch
    {
        ElementViewStatus.CableSideA or ElementViewStatus.CableRunningB2A => ElementViewStatus.CableSideA,
        ElementViewStatus.CableSideB or ElementViewStatus.CableRunningA2B => ElementViewStatus.CableSideB,
        _ => Goal,
    };

    /// <summary>
    /// How far somebody sits from where the seat has it: higher, with dangling feet, whose knees are lower than the bench.
    /// </summary>
    public Vector3 SetBodyInfo(InteractionPlayerController rider)
    {
        var knee = rider.CharaCon.assetController!.characterBodyInfo.KneeHeight;
        return knee == 0 ? default : new(0, Math.Max(BenchHeight - knee, 0), 0);
    }

    /// <summary>Metres by which the hips of somebody tall go down to the bench.</summary>
    public float SinkOf(InteractionPlayerController rider) =>
        Math.Max(rider.CharaCon.assetController!.characterBodyInfo.KneeHeight - BenchHeight, 0);

    public virtual void ShowRiders(int count)
    {
    }
}
