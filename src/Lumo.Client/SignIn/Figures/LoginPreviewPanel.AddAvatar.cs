using Lumo.App.Config;
using Lumo.App.Data;
using Lumo.App.Panel;
using static Lumo.AliyunOSSUpload;

namespace Lumo.App.Login;

// The chosen figure becomes a further avatar of the account, and the one that is worn.
public partial class LoginPreviewPanel
{
    static readonly int[] PlaceholderNumbers = [0, 1, 3];

    /// <summary>Kept so that a second try with the same figure makes no second card.</summary>
    ResultWithCodeAndData<string>? _addBodyCardResult;

    BodyType _lastBodyType;
    int _lastIndex;

    /// <summary>Stands on the new card until its own picture is there.</summary>
    string Placeholder => $"https://{aliyun_ImageCDN}/placeholder/lumo-user-image-WholeWhite-"
        + $"{(_bodyType == BodyType.HumanMale ? 1 : 0)}-{PlaceholderNumbers[_index]}.jpg";

    /// <summary>True as soon as the card exists on the server, whatever fails after that.</summary>
    public async Task<bool> ChangePlayer()
    {
        if (ChosenFigure is not { } figure || await LoadbodyConfig(figure) is not { } config) return false;
        var text = JsonText.Write(config);
        if (await AddCard(text) is not { } card) return false;
        if (!await AvatarCards.UseRole(card)) return true;

        var outcome = await StorePicture(card.id, text);
        await AvatarCards.ShowFace();
        Say(outcome);
        return true;
    }

    /// <summary>Photographs the own avatar for its card. Answers the key of what the user is told.</summary>
    static async Task<string> StorePicture(long cardId, string configText)
    {
        using var photos = await AvatarPhotos.Take(PhotoType.WholeWhite);
        if (photos[0].path == "") return LocaleKey.LoginPreviewPanel_ChangePlayer_Toast3;
        if (await PictureUpload.Store(aliyun_Whole, photos.Files) is not [var picture])
            return LocaleKey.LoginPreviewPanel_ChangePlayer_Toast7;

        var saved = await Account.Deliver(
            () => HttpManager.Instance.UpdateBodyParameter(cardId, configText, picture));
        return saved.Ok
            ? LocaleKey.LoginPreviewPanel_ChangePlayer_Toast4
            : LocaleKey.LoginPreviewPanel_ChangePlayer_Toast5;
    }

    async Task<UserBodyParameter?> AddCard(string configText)
    {
        if (_addBodyCardResult == null || (_lastBodyType, _lastIndex) != (_bodyType, _index))
        {
            _addBodyCardResult = await Account.Deliver(
                () => HttpManager.Instance.AddBodyCard(configText, Placeholder, (int)_bodyType, 0));
            (_lastBodyType, _lastIndex) = (_bodyType, _index);
        }

        if (_addBodyCardResult is not { Ok: true, data.Length: > 0 })
        {
            Dialogs.Toast(_addBodyCardResult.error, 2);
            _addBodyCardResult = null;
            return null;
        }

        var card = DataManager.ReadBody(_addBodyCardResult.data);
        if (card == null) Say(LocaleKey.LoginPreviewPanel_ChangePlayer_Toast);
        return card;
    }
}
