using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.Character;
using Lumo.NativeServices;

namespace Lumo.App.User;

/// <summary>The way from a signed-in user to the first screen.</summary>
static class SignOut
{
    const int SettlingFrames = 2;

    /// <summary>The avatar cannot be taken away while it is being put together.</summary>
    public static bool MustWait =>
        CharacterManager.Instance.SelfAssetController.OrNull()?.loadStatus
            == CharacterAssetController.CharacterLoadStatus.Loading;

    /// <returns>False when the account was busy, so that nothing has happened.</returns>
    public static async Task<bool> Run()
    {
        await RoomManager.Instance.ClearAllRooms();
        CameraManager.Instance.GetController()!.Object.Active = true;
        CameraDirector.Instance.SetCameraStatus(CameraDirector.CameraStatus.Default, 0);
        if (!await DataManager.Instance.Logout()) return false;

        for (var i = 0; i < SettlingFrames; i++) await Wait.FrameEnd();
        App.MainCameraObject.OrNull()?.Active = false;
        LumoAnalyticService.Instance.LogSignOut();
        await Wait.Until(() => !UIPanelManager.Instance.PanelChanging);
        UIPanelManager.Instance.PushPanel(ScreenName.LoginStartPanel);
        return true;
    }
}
