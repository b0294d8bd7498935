using Lumo.App.Panel;
using static Lumo.AliyunOSSUpload;

namespace Lumo.App.Data;

// Saving the current avatar with its three pictures. The numbers are those of SaveCode.
public partial class DataManager
{
    const float SaveToastSeconds = 2;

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
        List<string> files = [headImageFilePath ?? "", halfImageFilePath ?? "", wholeImageFilePath ?? ""];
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

    /// <summary>Takes the pictures itself, and tells the user when the server refuses.</summary>
    public async Task<int> UpdateAndSaveCurrentCharacter(
        string? bodyData, int bodyType = -1, int renderingStyle = -1, bool isNeedUploadHeader = true)
    {
        if (loading) return SaveCode.Busy;
        if (string.IsNullOrEmpty(bodyData)) return SaveCode.EmptyBody;
        if (bodyParameter == null) return SaveCode.NoCurrentBody;

        using var operation = new Operation(this);
        List<string> files = [];
        try
        {
            if (!await PhotographOwnAvatar(files)) return SaveCode.NoPictureFile;
            if (RefusalOf(files) is { } refusal) return refusal;
            var (saved, error) = await SaveBody(bodyData, files, bodyType, renderingStyle, operation);
            if (error != null) UIDialogManager.Instance.Toast(error, SaveToastSeconds);
            if (isNeedUploadHeader) await ShowOnProfile(saved);
            return saved.result;
        }
        finally
        {
            foreach (var file in files.Where(File.Exists)) SafeFile.TryDelete(file);
        }
    }

    /// <summary>Adds the files of the three profile pictures; false when there is no camera or no avatar.</summary>
    private static partial Task<bool> PhotographOwnAvatar(List<string> files);

    static int? RefusalOf(List<string> files) =>
        files.Contains("") ? SaveCode.NoPicturePath : files.All(File.Exists) ? null : SaveCode.NoPictureFile;

    async Task<(CharacterUpDownloadData Saved, string? Error)> SaveBody(
        string bodyData, List<string> files, int bodyType, int renderingStyle, Operation operation)
    {
        var saved = await UploadPictures(files);
        if (operation.CutOff || bodyParameter is not { } body) return (new(SaveCode.Failed), null);

        var reply =
            await Http.UpdateBodyParameter(body.id, bodyData, saved.newBodyThumbnailUrl, bodyType, renderingStyle);
        if (operation.CutOff) return (new(SaveCode.Failed), null);
        if (!reply.Ok) return (new(SaveCodeOf(reply.code)), reply.error);

        body.body = bodyData;
        if (saved.result == SaveCode.Saved) body.bodyThumbnail = saved.newBodyThumbnailUrl;
        return (saved, null);
    }

    static int SaveCodeOf(string? serverCode) => serverCode switch
    {
        "A0410" => SaveCode.PartNotOwned,
        "A0406" => SaveCode.BodyRejected,
        _ => SaveCode.Failed,
    };

    static async Task<CharacterUpDownloadData> UploadPictures(List<string> files)
    {
        string[] folders = [aliyun_Head, aliyun_Half, aliyun_Whole];
        var batch = files.Zip(folders, (file, to) => new UploadData(aliyun_EndPoint, aliyun_PhotoBucket, to, file));
        return await new AliyunOSSUpload().Upload([.. batch]) is { Ok: true, data: [var head, var half, var whole] }
            ? new(SaveCode.Saved, Public(head), Public(half), Public(whole))
            : new(SaveCode.SavedWithoutPictures);

        static string Public(string stored) => ChangeCDNPath(stored, UploadType.image);
    }

    static async Task<bool> ShowOnProfile(CharacterUpDownloadData saved) =>
        saved.result == SaveCode.Saved && (await Http.UpdateUserProfile(null, null, saved.avatar, saved.half, null)).Ok;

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
