namespace Lumo;

/// <summary>The root of a camera shot, as <see cref="CameraController"/> loads, starts and ends it.</summary>
public abstract class CameraAnimationBase : Component
{
    public abstract void PlayAnimation(ClipPlayer? animation);

    public abstract void ClearAnimation();
}
