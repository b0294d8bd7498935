using Lumo.App;
using static Lumo.CameraDirector;

namespace Lumo;

/// <summary>The stage between two takes.</summary>
static class NextTake
{
    const float BlendSeconds = 0.3f;

    /// <summary>Everything stands still, as the user has set it up, and the camera is in the user's hand again.</summary>
    public static void MakeReady()
    {
        var (status, director) = (ProduceStatusController.Instance, CameraDirector.Instance);
        var shot = director.CM_ShotCamHelper;
        shot.OrNull()?.Rewind();
        if (status.UseFaceCatch) status.SetFaceCatchModel(FaceCatchState.usually);
        RoomManager.Instance.PauseAll();
        LumoFaceCaptureBridge.Instance.PauseFaceCatching(false);
        var view = CameraManager.Instance.GetController().OrNull()?.ShotView ?? CameraStatus.Produce;
        if (director._status == CameraStatus.Shot && view != CameraStatus.Shot)
            director.SetCameraStatus(view, BlendSeconds, keepPosition: true);
    }
}
