using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo.App.Produce;

/// <summary>What a room gives back when it is left.</summary>
[Flags]
public enum StageParts
{
    /// <summary>Avatar, stickers, camera, effects, face capture and microphone, which no room hands on.</summary>
    Own = 0,

    Music = 1,
    Background = 2,

    /// <summary>What the pickers mark as chosen.</summary>
    Choices = 4,

    All = Music | Background | Choices
}

static class StageTidying
{
    /// <summary>Puts the stage back as it was before the shoot.</summary>
    public static async Task Tidy(StageParts parts)
    {
        CharacterManager.Instance.GetController().OrNull()?.movementController.OrNull()?.UsePhysics = false;
        await Wait.Frame();
        CharacterManager.Instance.ResetSelf();
        if (parts.HasFlag(StageParts.Music)) ProduceAudioManager.Instance.Clean();
        if (parts.HasFlag(StageParts.Background)) await BackgroundChangeControl.Instance.ReturnDefault(true);
        StickersControl.Instance.ClearAll();
        TidyCamera();
        LocalAssetManager.Instance.M_Particle.ClearEffect();

        // After the music, whose list remembers a choice of its own.
        if (parts.HasFlag(StageParts.Choices)) CurrentCellData.Instance.ClearAllData();
        (ProduceStatusController.Instance.UseFaceCatch, ProduceStatusController.Instance.UseMicrophone) = (false, false);
        RoomManager.Instance.RoomTextureLoader.CleanCache();
        UIDialogManager.Instance.CloseAssetLoadingDialog();
    }

    static void TidyCamera()
    {
        CameraDirector.Instance.CM_ShotCamHelper.OrNull()?.StopTimeline();
        CameraDirector.Instance.CM_ProduceCamHelper.OrNull()?.FrameSelf();
        if (LocalAssetManager.Instance.M_Camera.OrNull() is not { } camera) return;
        camera.ClearCameraActions();
        camera.ClearCameraFilter();
        camera.ClearEffectFilter();
        camera.ReturnCameraFOV();
    }
}
