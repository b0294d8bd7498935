using Com.Orvin.Protobuf.World;
using Lumo.Interaction;

namespace Lumo.World.Element;

/// <summary>A cabin. Its first child stands at another place on the far side.</summary>
public class CableAnimationController : CableAnimationEvent
{
    const float FarSide = -2.5f;

    /// <summary>
    /// Metres of the body that the seats are made for, and how much a difference lifts and moves somebody.
    /// </summary>
    const float StandardShoulder = 1.394527f, StandardArm = 0.4850774f, Rise = 1.4f, Shift = 0.15f;

    public override void SetCableStatusAnimation(ElementViewStatus status)
    {
        base.SetCableStatusAnimation(status);
        if (status is not (ElementViewStatus.CableSideA or ElementViewStatus.CableSideB)) return;
        if (InChildren<InteractionCableController>().OrNull() is not { Node.Count: > 0 } car) return;
        var mark = car.Node.Child(0);
        mark.LocalPosition = mark.LocalPosition with { Z = status == ElementViewStatus.CableSideB ? FarSide : 0 };
    }

    public override Vector3 SetBodyInfo(InteractionPlayerController rider)
    {
        var body = rider.CharaCon.assetController!.characterBodyInfo;
        if (body is { ShoulderHeight: 0, ArmLength: 0 }) return default;
        var smaller = StandardShoulder - body.ShoulderHeight + StandardArm - body.ArmLength;
        return new(0, Rise * smaller, Goal == ElementViewStatus.CableSideB ? Shift * smaller : -Shift * smaller);
    }
}
