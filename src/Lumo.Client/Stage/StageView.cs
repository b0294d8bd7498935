using Lumo.Character;

namespace Lumo.App.Panel;

/// <summary>The main camera and the own avatar, which rest while a screen covers them.</summary>
public static class StageView
{
    const float ResetBlendSeconds = 0.3f, SheetSeconds = 0.3f;

    static Tween? _makingRoom;

    static StageView() => Loop.OnReset(() => _makingRoom = null);

    static CharacterAssetController? OwnAvatar => CharacterManager.Instance.OrNull()?.SelfAssetController.OrNull();

    /// <summary>An avatar that is still loading shows itself when it is done.</summary>
    public static void Show()
    {
        if (OwnAvatar.OrNull() is { loadStatus: CharacterAssetController.CharacterLoadStatus.Success } avatar)
        {
            avatar.Object.Active = true;
        }

        App.MainCameraObject.OrNull()?.Active = true;
    }

    public static void Hide(bool withAvatar)
    {
        if (withAvatar) OwnAvatar.OrNull()?.Object.Active = false;
        App.MainCameraObject.OrNull()?.Active = false;
    }

    /// <summary>
    /// Shows the whole stage above a sheet of this height; 0 when it goes. It moves just as the sheet slides, over which the
    /// lower edge of a picture would show otherwise.
    /// </summary>
    public static void MakeRoomFor(float sheetHeight)
    {
        _makingRoom?.Kill();
        var camera = App.MainCameraObject.OrNull()?.Get<Camera>();
        if (camera == null) return;
        _makingRoom = Tween.To(
            () => camera.Covered,
            share => BackgroundChangeControl.Instance.Covered = StickersControl.Instance.Covered = camera.Covered = share,
            sheetHeight / Screen.Height, SheetSeconds, camera);
    }

    /// <summary>The default background, seen by the default camera.</summary>
    public static async Task Reset()
    {
        MakeRoomFor(0);
        CameraDirector.Instance.OrNull()?.SetCameraStatus(CameraDirector.CameraStatus.Default, ResetBlendSeconds);
        if (App.Instance) await BackgroundChangeControl.Instance.ReturnDefault(true);
    }
}
