using Com.Orvin.Protobuf.World;
using Lumo.Interaction;

namespace Lumo.World.Element;

/// <summary>A cabin. Its first child stands at another place on the far side.</summary>
public class CableAnimationController : CableAnimationEvent
{
    const float FarSide = -2.5f;

    public override void SetCableStatusAnimation(ElementViewStatus status)
    {
        base.SetCableStatusAnimation(status);
        if (status is not (ElementViewStatus.CableSideA or ElementViewStatus.CableSideB)) return;
        if (InChildren<InteractionCableController>().OrNull() is not { Node.Count: > 0 } car) return;
        var mark = car.Node.Child(0);
        mark.LocalPosition = mark.LocalPosition with { Z = status == ElementViewStatus.CableSideB ? FarSide : 0 };
    }
}
