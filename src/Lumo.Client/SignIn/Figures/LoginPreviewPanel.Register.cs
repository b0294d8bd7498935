using Lumo.App.Config;
using Lumo.App.Data;
using Lumo.Character;

namespace Lumo.App.Login;

// The chosen figure becomes the first avatar of the account.
public partial class LoginPreviewPanel
{
    const int NotSent = -1, OwnLayer = 7;

    static readonly string[] femaleConfigs =
    [
        "cf_toon_default_character_config_girl",
        "cf_toon_default_character_config_shaonv",
        "cf_toon_default_character_config_chengniannv",
    ];

    static readonly string[] maleConfigs =
    [
        "cm_toon_default_character_config_boy",
        "cm_toon_default_character_config_shaonian",
        "cm_toon_default_character_config_chengniannan",
    ];

    (string Name, int Gender) _profile;

    static DataManager Account => DataManager.Instance;

    static CharacterManager Avatars => CharacterManager.Instance;

    string? ChosenFigure => _bodyType switch
    {
        BodyType.HumanFemale => femaleConfigs[_index],
        BodyType.HumanMale => maleConfigs[_index],
        _ => null,
    };

    /// <summary>Builds the own avatar, saves it with its portraits, and completes the profile.</summary>
    public async Task<bool> CreatePlayer()
    {
        if (ChosenFigure is not { } figure) return Fail(LocaleKey.LoginPreviewPanel_CreatePlayer_Toast);
        if (await LoadbodyConfig(figure) is not { } config)
            return Fail(LocaleKey.LoginPreviewPanel_CreatePlayer_Toast1);
        if (!await Wear(config)) return false;

        var current = await HttpManager.Instance.GetBody($"{Account.GetCurrentCharacterBodyId()}");
        if (!current.Ok) return FailWith(current.error);

        var first = string.IsNullOrEmpty(DataManager.ReadBody(current.data)?.body);
        var done = await SaveConfig(first ? (int)_bodyType : NotSent, NotSent)
            ? await CompleteProfile()
            : Fail(first
                ? LocaleKey.LoginPreviewPanel_CreatePlayer_Toast6
                : LocaleKey.LoginPreviewPanel_CreatePlayer_Toast7);
        if (!done) Avatars.UnLoad();
        return done;
    }

    public Task<CharacterConfig?> LoadbodyConfig(string name) => Dialogs.WhileLoading(Account.GetBodyConfig(name));

    /// <summary>Saves the own avatar with three portraits. True also when only the portraits were lost.</summary>
    public async Task<bool> SaveConfig(int bodyType, int bodyStyle)
    {
        if (Avatars.SelfAssetController.OrNull() is not { } avatar
            || avatar.GetCharacterConfigJson() is not { Length: > 0 } text) return FailWith("发生内部错误, 保存失败");

        try
        {
            using var photos = await AvatarPhotos.TakeForProfile();
            var code = await Account.UpdateAndSaveCurrentCharacter(text, photos[0].path, photos[1].path, photos[2].path,
                photos[0].texture, photos[1].texture, bodyType, bodyStyle);

            // The account keeps the first two as its profile pictures.
            if (code == SaveCode.Saved) photos[0].texture = photos[1].texture = null;
            return Conclude(avatar, code);
        }
        catch (Exception e)
        {
            EngineLog.Exception(e);
            return Fail(LocaleKey.LoginPreviewPanel_SaveConfig_Toast4);
        }
    }

    static bool Fail(string key) => FailWith(Locale.GetText(key));

    static bool FailWith(string? reason)
    {
        Dialogs.Toast(reason, 2);
        return false;
    }

    /// <summary>Makes the own avatar, or dresses that of an earlier try, and shows it to the camera.</summary>
    static async Task<bool> Wear(CharacterConfig config)
    {
        var former = Avatars.SelfAssetController ? Avatars.GetController() : null;
        var (loading, notLoaded, lost) = former == null
            ? (Avatars.CreatePlayer(Account.userInfo?.id ?? 0, Vector3.Zero, config),
                LocaleKey.LoginPreviewPanel_CreatePlayer_Toast2, LocaleKey.LoginPreviewPanel_CreatePlayer_Toast3)
            : (former.LoadAndPrepareCharacter(config),
                LocaleKey.LoginPreviewPanel_CreatePlayer_Toast4, LocaleKey.LoginPreviewPanel_CreatePlayer_Toast5);
        if (!await loading) return Fail(notLoaded);

        App.MainCameraObject.OrNull()?.Active = true;
        if (Avatars.SelfAssetController.OrNull() is not { } avatar) return Fail(lost);
        return avatar.Object.Active = true;
    }

    static bool Conclude(CharacterAssetController avatar, int code)
    {
        if (code == SaveCode.Failed) return Fail(LocaleKey.LoginPreviewPanel_SaveConfig_Toast2);
        if (code is not (SaveCode.Saved or SaveCode.SavedWithoutPictures))
        {
            Dialogs.ShowDialogMessageBox(
                Locale.GetText(LocaleKey.LoginPreviewPanel_SaveConfig_ShowDialogMessageBox),
                Locale.GetText(LocaleKey.LoginPreviewPanel_SaveConfig_ShowDialogMessageBox1, code),
                Locale.GetText(LocaleKey.LoginPreviewPanel_SaveConfig_ShowDialogMessageBox2), null);
            return false;
        }

        if (code == SaveCode.Saved) avatar.configChanged = false;
        else Say(LocaleKey.LoginPreviewPanel_SaveConfig_Toast3);
        avatar.CalculateCollider(true);
        return true;
    }

    async Task<bool> CompleteProfile()
    {
        if (Account.userInfo is not { } user) return false;

        // An earlier try whose answer was lost has named the account already, and another name would cost a card.
        var name = user.name == "" ? _profile.Name : null;
        var result = await Account.Deliver(() => HttpManager.Instance.UpdateUserProfile(
            name, $"{_profile.Gender}", user.avatar, user.cover, user.intro));
        if (!result.Ok) return FailWith(result.error);

        LocalDataStore.Instance.SetString(LocalDataStore.UserIdKey, $"{user.id}");
        LocalDataStore.Instance.Save();
        Avatars.GetLocalCharacterObject().OrNull()?.Layer = OwnLayer;
        return true;
    }
}
