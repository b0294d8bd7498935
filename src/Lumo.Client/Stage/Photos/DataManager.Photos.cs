using Lumo.App.Panel;

namespace Lumo.App.Data;

public partial class DataManager
{
    private static async partial Task<bool> PhotographOwnAvatar(List<string> files)
    {
        if (CameraManager.Instance.GetController().OrNull() is not { } camera) return false;
        foreach (var type in (PhotoType[])[PhotoType.Head, PhotoType.Half, PhotoType.WholeWhite])
        {
            if (await camera.TakePhoto(type, save: true) is not { } photo) return false;
            files.Add(photo.path);
            EngineObject.Destroy(photo.texture);
        }

        return true;
    }
}
