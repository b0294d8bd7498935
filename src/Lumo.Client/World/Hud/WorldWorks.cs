using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo;

/// <summary>What photos and films from the world have in common.</summary>
static class WorldWorks
{
    const float MusicFadeSeconds = 3;

    static ProduceStatusController Status => ProduceStatusController.Instance;

    /// <summary>The map's music makes way while the work is looked at.</summary>
    public static ProducePublishData New(ProducePublishType type) => new()
    {
        publishType = type,
        useMicrophone = Status.UseMicrophone,
        shootType = $"{Status.ShootType}",
        stickerText = StickersControl.Instance.GetText(),
        onEnter = static () => AudioMixerManager.Instance.ControlMapBGM_Volume(0, MusicFadeSeconds),
        onExit = static () => AudioMixerManager.Instance.ControlMapBGM_Volume(1, MusicFadeSeconds),
    };

    /// <summary>None when no picture could be kept.</summary>
    public static async Task<ProducePublishData?> TakePhoto()
    {
        StickersControl.Instance.MissFocus();
        UIDialogManager.Instance.PhotoMask();
        var photo = await TakePicture();
        var work = New(ProducePublishType.Photo);
        (work.assetPath, work.assetSize) = (photo?.path, photo?.size ?? 0);
        return NewWork.Keep(work) ? work : null;
    }

    /// <summary>The map and its people, without any button.</summary>
    public static async Task<PhotoData?> TakePicture()
    {
        if (CameraManager.Instance.GetController().OrNull() is not { } camera) return null;
        var photo = await camera.TakePhoto(PhotoType.WholeRender, save: true, NewWork.TakesFolder);
        EngineObject.Destroy(photo?.texture);
        return photo;
    }
}
