using Lumo.App.Panel;

namespace Lumo.App.Data;

public partial class DataManager
{
    const float SaveToastSeconds = 2;

    /// <summary>Takes the pictures itself, and tells the user when the server refuses.</summary>
    public async Task<int> UpdateAndSaveCurrentCharacter(
        string? bodyData, int bodyType = -1, int renderingStyle = -1, bool isNeedUploadHeader = true)
    {
        if (loading) return SaveCode.Busy;
        if (string.IsNullOrEmpty(bodyData)) return SaveCode.EmptyBody;
        if (bodyParameter == null) return SaveCode.NoCurrentBody;

        using var operation = new Operation(this);
        using var photos = await AvatarPhotos.TakeForProfile();
        if (!photos.AreTaken) return SaveCode.NoPictureFile;
        if (RefusalOf(photos.Files) is { } refusal) return refusal;

        var (saved, error) = await SaveBody(bodyData, photos.Files, bodyType, renderingStyle, operation);
        if (error != null) UIDialogManager.Instance.Toast(error, SaveToastSeconds);
        if (isNeedUploadHeader) await ShowOnProfile(saved);
        return saved.result;
    }
}
