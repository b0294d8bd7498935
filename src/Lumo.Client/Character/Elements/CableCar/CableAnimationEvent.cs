using Com.Orvin.Protobuf.World;
using Lumo.Interaction;

namespace Lumo.World.Element;

/// <summary>Goes with the clips of a cable car, and reports the end of each run.</summary>
public class CableAnimationEvent : Component
{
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

    /// <summary>How far a body of unusual size sits from where the seat has it.</summary>
    public virtual Vector3 SetBodyInfo(InteractionPlayerController rider) => default;

    public virtual void ShowRiders(int count)
    {
    }
}
