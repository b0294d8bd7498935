using Lumo.App.Produce;

namespace Lumo.App.CreatePanel;

/// <summary>A piece of music, as the server lists it or as it was found on this device.</summary>
public class MusicData
{
    public long id;
    public int type;

    /// <summary>An <see cref="AssetInfluenceType"/>.</summary>
    public int assetType;

    /// <summary>The title.</summary>
    public string assetName = "";

    public string assetAuthor = "", iconAddress = "";

    /// <summary>Where its sound is.</summary>
    public string assetAddress = "";

    public CreateAMD_CommonData ToAsset() => new()
    {
        id = id,
        bodyType = type,
        displayName = assetName,
        thumbnail = iconAddress,
        assetName = assetAddress,
        assetAuthor = assetAuthor,
        loadingType = assetType,
    };
}
