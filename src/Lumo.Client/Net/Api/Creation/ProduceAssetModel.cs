using System.Text.Json.Serialization;

namespace Lumo;

/// <summary>An asset of the shooting choosers. Its JSON goes to other players, members in this order.</summary>
public class ProduceAssetModel : IJsonOnDeserialized
{
    public bool isDefault;
    public int genderFlag;
    public string? assetName, iconAddress, assetAddress, weight, assetAuthor;
    public int assetType;
    public ulong id;
    public bool is_loop;

    /// <summary>Labels understand tags, and another program may call it anything.</summary>
    void IJsonOnDeserialized.OnDeserialized() =>
        (assetName, assetAuthor) = (assetName?.Replace('<', '‹'), assetAuthor?.Replace('<', '‹'));
}
