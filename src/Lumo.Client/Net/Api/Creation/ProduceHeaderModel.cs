namespace Lumo;

/// <summary>A category of a chooser, as its configuration asset lists it.</summary>
public class ProduceHeaderModel
{
    public string? dirName;

    /// <summary>The name of a texture's bundle, if it has one.</summary>
    public string? dirThumbnail;

    public List<ProduceAssetModel>? assetList;

    /// <summary>By the bodies that the assets are for. Those for a body that is not named go.</summary>
    public void Sort(int[] bodies) => assetList =
        [.. bodies.SelectMany(body => (assetList ?? []).Where(asset => asset.genderFlag == body))];
}
