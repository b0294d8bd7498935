using Com.Orvin.Protobuf.Item;
using Com.Orvin.Protobuf.World.Action;

namespace Lumo.App.Data;

/// <summary>The server's description of a part, scene or motion; <see cref="assetName"/> names its bundle.</summary>
public class AssetMetaData
{
    public ulong id;
    public string? displayName;
    public string? assetName;
    public int bodyType;
    public int renderingStyle;
    public string? thumbnail;
    public string? assetAuthor;
    public string? weight;
    public int rarity;

    /// <summary>The kind of asset; list cells choose their layout by it.</summary>
    public int loadingType;

    public int category;
    public bool isDefault;
    public int status;
    public string? createTime;
    public string? updateTime;

    [NonSerialized] public ActionStatusPushReq? actionReq;

    public AssetMetaData()
    {
    }

    public AssetMetaData(AssetMetaDataPb record)
    {
        (id, displayName, assetName, bodyType) = (record.Id, record.DisplayName, record.AssetName, record.BodyType);
        (thumbnail, assetAuthor, rarity) = (record.Thumbnail, record.AssetAuthor, record.Rarity);
        (loadingType, category, isDefault) = (record.LoadingType, unchecked((int)record.Category), record.IsDefault);
    }

    public string GetLog() => $"ID: {id}\nName: {displayName}\nasset: {assetName}\nbodyType: {bodyType}\n";
}
