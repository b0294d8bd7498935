namespace Lumo;

/// <summary>A category of a chooser, as its configuration asset lists it.</summary>
public class ProduceHeaderModel
{
    public string? dirName;

    /// <summary>The name of a texture's bundle, if it has one.</summary>
    public string? dirThumbnail;

    public List<ProduceAssetModel>? assetList;
}
