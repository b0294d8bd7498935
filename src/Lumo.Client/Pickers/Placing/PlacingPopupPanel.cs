using Lumo.Character;

namespace Lumo.App.Panel;

/// <summary>The base of the popups in which the user moves the own avatar on the stage.</summary>
public abstract class PlacingPopupPanel : SheetPopupPanel
{
    const float BlendSeconds = 0.3f;

    protected static CharacterMovementController? Avatar =>
        CharacterManager.Instance.GetController().OrNull()?.movementController;

    /// <summary>A shot has places of its own for the camera, which would miss who walks away.</summary>
    public override void OnBeforeEnter()
    {
        CameraManager.Instance.GetController()!.ClearCameraActions();
        if (CameraDirector.Instance.GetCameraStatus() != CameraDirector.CameraStatus.Produce)
            CameraDirector.Instance.SetCameraStatus(CameraDirector.CameraStatus.Produce, BlendSeconds);
    }
}
