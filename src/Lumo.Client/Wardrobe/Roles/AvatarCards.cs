using Lumo.App.Data;
using Lumo.Character;
using Lumo.NativeServices;

namespace Lumo.App.Panel;

/// <summary>The avatars of an account, of which one is in use.</summary>
public static class AvatarCards
{
    const int OwnLayer = 7;
    const float ToastSeconds = 3;

    /// <summary>
    /// Builds another avatar out of sight and puts it in place of the present one, which stays if anything fails. The
    /// user is told of that.
    /// </summary>
    public static async Task<bool> UseRole(UserBodyParameter card)
    {
        var (avatars, account) = (CharacterManager.Instance, DataManager.Instance);
        if (DataManager.ReadConfig(card.body) is not { } config) return Fail(LocaleKey.RoleCardCell_UseRole_Toast1);
        if ((await avatars.CreateTemporaryPlayer(Vector3.Zero, config)).OrNull() is not { } avatar)
            return Fail(LocaleKey.RoleCardCell_UseRole_Toast4);

        if (!await account.SetBody(card.id, card) || account.userInfo is not { } user)
        {
            avatars.DestroyTemporaryPlayer(avatar);
            return Fail(LocaleKey.RoleCardCell_UseRole_Toast2);
        }

        LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.PINCH_ROLECHANGE_COUNT, "onclick_switchcharacter", () => "");
        avatars.ChangeToTemporaryPlayer(user.id, avatar);
        avatar.assetController!.configChanged = false;
        avatar.Object.Layer = OwnLayer;
        return true;
    }

    /// <summary>The same from a screen above the editors, to which it leads back.</summary>
    public static async Task<bool> UseAndReturn(UserBodyParameter card)
    {
        if (!await UseRole(card)) return false;
        await ReturnToEditor();
        await ShowFace();
        return true;
    }

    /// <summary>From a screen above the editors, after a change of avatar.</summary>
    public static async Task ReturnToEditor()
    {
        PinchDataManager.Instance.isOpenNormalGenderToggle = false;
        UIPanelManager.Instance.RemovePanelsTo(ScreenName.PlayerRolePanel, isResetHome: true);
        CameraManager.Instance.GetController().OrNull()?.Object.Active = true;

        // The avatar takes up its pose before it is framed.
        await Wait.Frame();
        await Wait.Frame();
        CameraDirector.Instance.SetCameraStatus(CameraDirector.CameraStatus.Role, 0);
        UIPanelManager.Instance.PopPanel();
    }

    /// <summary>Saves the avatar once, so that its face becomes the profile's, which shows the former one.</summary>
    public static Task ShowFace() => CharacterManager.Instance.SaveSelf();

    static bool Fail(string key)
    {
        UIDialogManager.Instance.Toast(Locale.GetText(key), ToastSeconds);
        return false;
    }
}
