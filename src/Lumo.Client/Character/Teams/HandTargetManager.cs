namespace Lumo.Character;

/// <summary>
/// Where two hands meet, and how their fingers close. One of each avatar, for the hand of who walks behind.
/// </summary>
public class HandTargetManager : Component
{
    const float CloseSeconds = 0.5f;

    /// <summary>The shapes of the two hands.</summary>
    public Node leftHandTarget, rightHandTarget;

    public void GrabLeft(HandPoser? poser) => Grab(poser, leftHandTarget);

    public void GrabRight(HandPoser? poser) => Grab(poser, rightHandTarget);

    public static void Release(HandPoser? poser) => Blend(poser, 0)?.OnDone(() => poser!.PoseRoot = null);

    static void Grab(HandPoser? poser, Node shape)
    {
        if (!poser) return;
        if (!poser.PoseRoot) poser.Weight = 0;
        poser.PoseRoot = shape;
        Blend(poser, 1);
    }

    static Tween? Blend(HandPoser? poser, float weight)
    {
        if (!poser) return null;
        Tween.KillAll(poser);
        return Tween.To(() => poser.Weight, value => poser.Weight = value, weight, CloseSeconds, poser);
    }
}
