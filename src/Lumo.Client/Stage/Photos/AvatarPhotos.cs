namespace Lumo.App;

/// <summary>
/// Photos of the own avatar in the order in which they were asked for. Disposing deletes their files and textures; who
/// keeps a texture sets it to none here first.
/// </summary>
public sealed class AvatarPhotos : IDisposable
{
    readonly List<PhotoData> _photos = [];

    AvatarPhotos()
    {
    }

    public bool AreTaken => _photos.TrueForAll(photo => photo.texture);

    /// <summary>Empty for one that was not taken, or not written.</summary>
    public string[] Files => [.. _photos.Select(photo => photo.path)];

    /// <summary>Without path and texture when it could not be taken.</summary>
    public PhotoData this[int index] => _photos[index];

    /// <summary>Those that belong to a saved avatar: head, half and whole.</summary>
    public static Task<AvatarPhotos> TakeForProfile() => Take(PhotoType.Head, PhotoType.Half, PhotoType.WholeWhite);

    public static async Task<AvatarPhotos> Take(params PhotoType[] types)
    {
        var taken = new AvatarPhotos();
        try
        {
            foreach (var type in types) taken._photos.Add(await Take(type) ?? new() { texture = null });
            return taken;
        }
        catch
        {
            taken.Dispose();
            throw;
        }
    }

    public void Dispose()
    {
        foreach (var photo in _photos)
        {
            if (photo.path != "") SafeFile.TryDelete(photo.path);
            EngineObject.Destroy(photo.texture);
        }

        _photos.Clear();
    }

    static async Task<PhotoData?> Take(PhotoType type) =>
        CameraManager.Instance.GetController().OrNull() is { } camera ? await camera.TakePhoto(type, save: true) : null;
}
