using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo;

/// <summary>The beginning of every work, wherever the user shoots: what the stage shows, and how the shoot is set up.</summary>
public static class StageWork
{
    static ProduceStatusController Status => ProduceStatusController.Instance;

    public static ProducePublishData New(ProducePublishType type) => new()
    {
        publishType = type,
        useMicrophone = type == ProducePublishType.Video && Status.UseMicrophone,
        shootType = $"{Status.ShootType}",
        stickerText = StickersControl.Instance.GetText(),
    };

    /// <summary>Takes a photo, with a flash, and keeps it among the drafts. None when it could not be kept.</summary>
    /// <param name="caption">What the text of the post begins with.</param>
    public static Task<ProducePublishData?> TakePhoto(string? caption = null) => NewWork.Taking(TakeAndKeep(caption));

    static async Task<ProducePublishData?> TakeAndKeep(string? caption)
    {
        StickersControl.Instance.MissFocus();
        UIDialogManager.Instance.PhotoMask();
        var taken = await Keep(camera => camera.TakePhoto(PhotoType.WholeRender, save: true, NewWork.TakesFolder));
        if (taken is not { } photo) return null;
        var work = New(ProducePublishType.Photo);
        (work.assetPath, work.assetSize, work.inputContent) = (photo.path, photo.size, caption);
        return NewWork.Keep(work) ? work : null;
    }

    /// <summary>While the film is prepared.</summary>
    /// <returns>False when the film has none, because it could not be written.</returns>
    public static async Task<bool> TakeCover(ProducePublishData film)
    {
        if (await Keep(camera => camera.TakeCover(NewWork.TakesFolder)) is not { } cover) return false;
        (film.iconPath, film.thumbnails, film.thumbnailSize) = (cover.path, [cover.path], [cover.size]);
        return true;
    }

    /// <summary>Only the file of what the camera takes.</summary>
    static async Task<PhotoData?> Keep(Func<CameraController, Task<PhotoData?>> take)
    {
        if (CameraManager.Instance.GetController().OrNull() is not { } camera) return null;
        var picture = await take(camera);
        EngineObject.Destroy(picture?.texture);
        return string.IsNullOrEmpty(picture?.path) ? null : picture;
    }
}
