using static Lumo.AliyunOSSUpload;

namespace Lumo.App.Data;

// Saving the current avatar with its three pictures. The numbers are those of SaveCode.
public partial class DataManager
{
    /// <inheritdoc cref="UpdateAndSaveCurrentCharacterReturnAddress"/>
    public async Task<int> UpdateAndSaveCurrentCharacter(
        string? bodyData, string? headImageFilePath, string? halfImageFilePath, string? wholeImageFilePath,
        Texture? headImageTex, Texture? halfImageTex, int bodyType = -1, int renderingStyle = -1) =>
        (await UpdateAndSaveCurrentCharacterReturnAddress(bodyData, headImageFilePath, halfImageFilePath,
            wholeImageFilePath, headImageTex, halfImageTex, bodyType, renderingStyle)).result;

    /// <summary>
    /// Head and half picture become the profile's; once the server has taken them, the textures are held here.
    /// </summary>
    public async Task<CharacterUpDownloadData> UpdateAndSaveCurrentCharacterReturnAddress(
        string? bodyData, string? headImageFilePath, string? halfImageFilePath, string? wholeImageFilePath,
        Texture? headImageTex, Texture? halfImageTex, int bodyType = -1, int renderingStyle = -1)
    {
        string[] files = [headImageFilePath ?? "", halfImageFilePath ?? "", wholeImageFilePath ?? ""];
        if (loading) return new(SaveCode.Busy);
        if (string.IsNullOrEmpty(bodyData)) return new(SaveCode.EmptyBody);
        if (RefusalOf(files) is { } refusal) return new(refusal);
        if (bodyParameter == null) return new(SaveCode.NoCurrentBody);

        using var operation = new Operation(this);
        var (saved, _) = await SaveBody(bodyData, files, bodyType, renderingStyle, operation);
        if (await ShowOnProfile(saved) && !operation.CutOff)
        {
            if (headImageTex) Replace(ref profileHead, headImageTex);
            if (halfImageTex) Replace(ref profileHalf, halfImageTex);
        }

        return saved;
    }

    static int? RefusalOf(string[] files) =>
        files.Contains("") ? SaveCode.NoPicturePath : files.All(File.Exists) ? null : SaveCode.NoPictureFile;

    async Task<(CharacterUpDownloadData Saved, string? Error)> SaveBody(
        string bodyData, string[] files, int bodyType, int renderingStyle, Operation operation)
    {
        var saved = await UploadPictures(files);
        if (operation.CutOff || bodyParameter is not { } body) return (new(SaveCode.Failed), null);

        var reply = await Deliver(() =>
            Http.UpdateBodyParameter(body.id, bodyData, saved.newBodyThumbnailUrl, bodyType, renderingStyle));
        if (operation.CutOff) return (new(SaveCode.Failed), null);
        if (!reply.Ok) return (new(SaveCodeOf(reply.code)), reply.error);

        body.body = bodyData;
        if (saved.result == SaveCode.Saved) body.bodyThumbnail = saved.newBodyThumbnailUrl;
        return (saved, null);
    }

    static int SaveCodeOf(string? serverCode) => serverCode switch
    {
        LumoNetCode.AvatarNotOwned => SaveCode.PartNotOwned,
        LumoNetCode.AvatarUnreadable => SaveCode.BodyRejected,
        LumoNetCode.NoRoom => SaveCode.NoRoom,
        _ => SaveCode.Failed,
    };

    static async Task<CharacterUpDownloadData> UploadPictures(string[] files)
    {
        var stored = await PictureUpload.Store(PictureUpload.Picture(aliyun_Head, files[0]),
            PictureUpload.Picture(aliyun_Half, files[1]), PictureUpload.Picture(aliyun_Whole, files[2]));
        return stored is [var head, var half, var whole]
            ? new(SaveCode.Saved, head, half, whole)
            : new(SaveCode.SavedWithoutPictures);
    }

    async Task<bool> ShowOnProfile(CharacterUpDownloadData saved) => saved.result == SaveCode.Saved
        && (await Deliver(() => Http.UpdateUserProfile(null, null, saved.avatar, saved.half, null))).Ok;

    /// <summary>
    /// A <see cref="SaveCode"/> and, for <see cref="SaveCode.Saved"/>, the addresses of the three pictures.
    /// </summary>
    public class CharacterUpDownloadData(int result, string avatar = "", string half = "",
        string newBodyThumbnailUrl = "")
    {
        public int result = result;
        public string avatar = avatar, half = half, newBodyThumbnailUrl = newBodyThumbnailUrl;
    }
}
