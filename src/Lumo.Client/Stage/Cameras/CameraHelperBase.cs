using Lumo.Character;
using Lumo.Interaction;
using static Lumo.CameraDirector;

namespace Lumo;

/// <summary>A rig: it places the virtual camera of its object for one situation, while that object is active.</summary>
public class CameraHelperBase : Component
{
    /// <summary>Metres that the camera stays above the feet of a rider.</summary>
    const float AboveCabinFloor = 0.15f;

    /// <summary>Whether the rig of the height editor takes gestures.</summary>
    public bool fingerTouch = true;

    /// <summary>Set before the rig is switched on: it is to resume where it was.</summary>
    public bool keepPosition;

    /// <summary>The height of the avatar for which distances are written down.</summary>
    public float _standardHeight = 1.69f;

    /// <summary>A further factor on all distances.</summary>
    public float _inverseScale = 1;

    protected static CameraDirector Director => CameraDirector.Instance;

    /// <summary>The node of the stage camera, also while it rests.</summary>
    protected static Node StageCamera => CameraManager.Instance.GetController()!.Node;

    /// <summary>From the own avatar's feet to the marker of its head; 0 until that has been measured.</summary>
    protected static float AvatarHeight => Director.TempHeadTarget.GetHeight();

    protected VirtualCamera _cineCamera => field = field.OrNull() ?? Get<VirtualCamera>()!;

    /// <summary>Works the distances out anew from the avatar's size.</summary>
    public virtual void DoScale()
    {
    }

    public virtual void SetFieldOfView(float fov)
    {
    }

    /// <summary>Back to the framing that it begins with.</summary>
    public virtual void ResetToEnter()
    {
    }

    /// <summary>Its view was asked for while it is live.</summary>
    public virtual void ResetToEnter(bool keepPosition)
    {
    }

    /// <summary>Nothing in cabins and boats stops a camera, so it looks through what stands there before the avatar.</summary>
    protected void LookIntoCabin()
    {
        if (CharacterManager.Instance.GetController().OrNull() is not { } own) return;
        var rides = own.interactionController.OrNull()?.receiverController is InteractionCableController;
        _cineCamera.Lowest = rides ? own.Node.Position.Y + AboveCabinFloor : float.NegativeInfinity;
    }

    /// <summary>Begins a view anew, by way of the last picture. Whoever asks for another one meanwhile keeps it.</summary>
    protected static async Task StartOver(Func<CameraStatus> view, float blend, bool keepPosition = false)
    {
        await Wait.FrameEnd();
        Director.SetCameraStatus(CameraStatus.Helper, 0);
        await Wait.FrameEnd();
        await Wait.FrameEnd();
        if (Director._status == CameraStatus.Helper) Director.SetCameraStatus(view(), blend, keepPosition);
    }
}
