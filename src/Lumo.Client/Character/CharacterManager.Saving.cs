using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.Character;

public partial class CharacterManager
{
    const float ToastSeconds = 2;

    /// <summary>Photographs the own avatar, stores it on the server, and tells the user how that went.</summary>
    /// <returns>Whether it was stored, be it without its photos.</returns>
    public async Task<bool> SaveSelf()
    {
        if (SelfAssetController.OrNull() is not { currentConfig: { } config } avatar) return false;

        // A record without a single-use part cannot be loaded again, and one in the middle of an undo lacks its parts.
        if (config.singleUseAssets.Count == 0 || avatar.undoing)
        {
            Toast(LocaleKey.CharacterManager_SaveSelf_Toast2);
            return false;
        }

        var (text, photos, stored) = (avatar.GetCharacterConfigJson(), new List<PhotoData>(), false);
        UIDialogManager.Instance.ShowLoadingDialog();
        try
        {
            var (head, half, whole) =
                (await Take(PhotoType.Head), await Take(PhotoType.Half), await Take(PhotoType.WholeWhite));
            var answer = await DataManager.Instance.UpdateAndSaveCurrentCharacterReturnAddress(
                text, head.path, half.path, whole.path, head.texture, half.texture);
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
            photos.ForEach(Discard);
            UIDialogManager.Instance.CloseLoadingDialog();
        }

        return stored;

        async Task<PhotoData> Take(PhotoType type)
        {
            photos.Add(await TakePhoto(type) ?? new());
            return photos[^1];
        }
    }

    /// <summary>With its file. None when the own avatar cannot be photographed.</summary>
    private static partial Task<PhotoData?> TakePhoto(PhotoType type);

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

    // The account fetches its profile pictures again when it finds them released.
    static void Discard(PhotoData photo)
    {
        if (photo.path != "") SafeFile.TryDelete(photo.path);
        Destroy(photo.texture);
    }
}
