using Lumo.App.Panel;

namespace Lumo.Character;

public partial class CharacterManager
{
    private static partial Task<PhotoData?> TakePhoto(PhotoType type) =>
        CameraManager.Instance.GetController()!.TakePhoto(type, save: true);
}
