using Com.Orvin.Protobuf.World;

namespace Lumo.App.Produce;

/// <summary>A map of the shared world, as the client shows it.</summary>
public class MapData
{
    const int WholeScene = 9, AnyGender = 3;

    public ulong mapId;

    /// <summary>Users return to it from everywhere.</summary>
    public bool isHub;

    public MapStatus mapStatus;
    public string mapName = "", mapIntroduction = "", mapThumbnail = "", bgm = "";

    /// <summary>The scene; none in a record that only names a journey.</summary>
    public ProduceAssetModel? assetMode;

    /// <summary>Shown once on arriving; may be empty.</summary>
    public string toast = "";

    public MapData()
    {
    }

    public MapData(MapInfo info)
    {
        (mapId, isHub, toast) = (info.Id, info.IsHub, info.Toast);
        Describe(info);
        assetMode = new()
        {
            assetName = info.Name,
            assetAddress = info.AssetName,
            assetAuthor = "",
            weight = "",
            assetType = WholeScene,
            genderFlag = AnyGender,
            iconAddress = info.Pictures,
            isDefault = true,
        };
    }

    /// <summary>Takes what may change while people are on the map.</summary>
    public void Describe(MapInfo info) => (mapName, mapIntroduction, mapStatus, mapThumbnail, bgm) =
        (info.Name, info.Description, info.Status, info.Pictures, info.Bgm);

    public override string ToString() => $"{{\n    MapId: {mapId}\n    IsHub: {isHub}\n    MapStatus: {mapStatus}\n"
        + $"    MapName: {mapName}\n    MapIntroduction: {mapIntroduction}\n    Asset: {assetMode?.assetAddress}\n}}\n";
}
