using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.Character;

// Saving the own avatar with its photos.
public partial class CharacterManager
{
    const float ToastSeconds = 2;

    /// <summary>Photographs the own avatar, stores it on the server, and tells the user how that went.</summary>
    /// <returns>Whether it was stored, be it without its photos.</returns>
    public Task<bool> SaveSelf() => Loop.Finish(Save());

    async Task<bool> Save()
    {
        if (SelfAssetController.OrNull() is not { currentConfig: { } config } avatar) return false;

        // A record without a single-use part cannot be loaded again, and one in the middle of an undo lacks its parts.
        if (config.singleUseAssets.Count == 0 || avatar.undoing)
        {
            Toast(LocaleKey.CharacterManager_SaveSelf_Toast2);
            return false;
        }

        var (account, stored) = (DataManager.Instance, false);
        var (text, card) = (avatar.GetCharacterConfigJson(), account.GetCurrentCharacterBodyId());
        UIDialogManager.Instance.ShowLoadingDialog();
        try
        {
            // The account fetches its profile pictures again when it finds these released.
            using var photos = await AvatarPhotos.TakeForProfile();
            var answer = account.GetCurrentCharacterBodyId() == card
                ? await account.UpdateAndSaveCurrentCharacterReturnAddress(text,
                    photos[0].path, photos[1].path, photos[2].path, photos[0].texture, photos[1].texture)
                : new(SaveCode.Busy);
            stored = answer.result >= SaveCode.Saved;
            if (stored) AfterSaving(avatar, answer);
            Tell(answer.result);
        }
        catch (Exception e)
        {
            Toast(LocaleKey.CharacterManager_SaveSelf_Toast5);
            AvatarLog.Failure(e);
        }
        finally
        {
            UIDialogManager.Instance.CloseLoadingDialog();
        }

        return stored;
    }

    static void AfterSaving(CharacterAssetController avatar, DataManager.CharacterUpDownloadData answer)
    {
        if (avatar) avatar.CalculateCollider(true);
        if (answer.result != SaveCode.Saved) return;

        avatar.configChanged = false;
        if (OwnId is { } own)
            UserDataManager.Instance.UpdateData(
                new UserDataForUpdate { id = own, avatar = answer.avatar, cover = answer.half });
        OwnPage.Stale = true;
    }

    static void Tell(int code)
    {
        switch (code)
        {
            case SaveCode.Saved:
                Toast(LocaleKey.CharacterManager_SaveSelf_Toast3);
                break;
            case SaveCode.SavedWithoutPictures:
                Toast(LocaleKey.CharacterManager_SaveSelf_Toast4);
                break;
            case SaveCode.NoRoom or SaveCode.NoPicturePath or SaveCode.NoPictureFile:
                Toast(LocaleKey.CharacterManager_SaveSelf_Toast6);
                break;
            case SaveCode.Failed:
                Toast(LocaleKey.CharacterManager_SaveSelf_Toast2);
                break;
            default:
                UIDialogManager.Instance.ShowDialogMessageBox(
                    Locale.GetText(LocaleKey.CharacterManager_SaveSelf_ShowDialogMessageBox),
                    Locale.GetText(LocaleKey.CharacterManager_SaveSelf_ShowDialogMessageBox1, code),
                    Locale.GetText(LocaleKey.CharacterManager_SaveSelf_ShowDialogMessageBox2), null);
                break;
        }
    }

    static void Toast(string key) => UIDialogManager.Instance.Toast(Locale.GetText(key), ToastSeconds);
}
