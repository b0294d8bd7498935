namespace Lumo.Character;

/// <summary>For the stage camera, which does not exist yet. It goes when that comes.</summary>
static class PendingPhotos
{
    static PendingPhotos() => Loop.OnReset(() => Photographer = null);

    public static Func<PhotoType, Task<PhotoData?>>? Photographer { get; set; }

    /// <summary>For `CameraManager.GetController().TakePhoto(type, true, "")`.</summary>
    public static Task<PhotoData?> TakePhoto(PhotoType type) =>
        Photographer?.Invoke(type) ?? Task.FromResult<PhotoData?>(null);
}
