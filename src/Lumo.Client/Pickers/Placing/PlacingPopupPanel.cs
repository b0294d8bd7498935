using Lumo.App.Data;
using Lumo.Character;

namespace Lumo.App.Panel;

/// <summary>The base of the popups in which the user moves the own avatar on the stage.</summary>
public abstract class PlacingPopupPanel : SheetPopupPanel
{
    const float BlendSeconds = 0.3f;

    string _shot = "";

    protected static CharacterMovementController? Avatar =>
        CharacterManager.Instance.GetController().OrNull()?.movementController;

    static CameraController Stage => CameraManager.Instance.GetController()!;

    /// <summary>A shot has places of its own for the camera, which would miss who walks away. So it rests meanwhile.</summary>
    public override void OnBeforeEnter()
    {
        _shot = Stage.CurrentCameraAnim;
        Stage.ClearCameraActions();
        if (CameraDirector.Instance.GetCameraStatus() != CameraDirector.CameraStatus.Produce)
            CameraDirector.Instance.SetCameraStatus(CameraDirector.CameraStatus.Produce, BlendSeconds);
    }

    public override void PlaySelfExitAnimation(bool isPop)
    {
        base.PlaySelfExitAnimation(isPop);
        RoomManager.Instance.ActiveRoom?.RoomStepMachine?.M_RoomStage.OnPlayerMoved(isUser: true);
        if (_shot == "") return;

        // Taken down by a screen that leaves, it may have no stage to give the shot back to.
        if (isPop) Stage.SetNewAction(_shot).Forget();
        _shot = "";
    }
}
