namespace Lumo.App.CreatePanel;

/// <summary>Something to shoot with, as the server lists it.</summary>
public class CreateAMD_CommonData
{
    public long id;
    public string displayName = "", thumbnail = "", assetAuthor = "";

    /// <summary>The address of the asset; empty takes away what is there.</summary>
    public string assetName = "";

    /// <summary>For a colour filter its strength, as a number.</summary>
    public string weight = "";

    public int bodyType, renderingStyle, rarity, category;

    /// <summary>An <see cref="Produce.AssetInfluenceType"/>.</summary>
    public int loadingType;

    public bool isDefault;

    public ProduceAssetModel ToModel() => new()
    {
        id = (ulong)id,
        isDefault = isDefault,
        genderFlag = bodyType,
        assetName = displayName,
        iconAddress = thumbnail,
        weight = weight,
        assetAddress = assetName,
        assetAuthor = assetAuthor,
        assetType = loadingType,
    };
}
