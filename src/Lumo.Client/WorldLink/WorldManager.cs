using Com.Orvin.Protobuf.World;

namespace Lumo.App.Produce;

/// <summary>
/// The shared world that the user is in: the map, who and what is on it, and what they do. The server's pushes change it,
/// and avatars and things read it. Main thread only.
/// </summary>
public partial class WorldManager : Singleton<WorldManager>
{
    readonly List<ulong> _matchAreas = [];
    MapData? _curMapData;

    /// <summary>Old count, new count, and by how much the user has raised it.</summary>
    public event Action<uint, uint, int>? onLeafCountChange;

    /// <summary>The map that the user is on is described anew.</summary>
    public event Action<MapData>? onMapInfoChange;

    /// <summary>0 outside the world.</summary>
    public ulong MapId => _curMapData?.mapId ?? 0;

    public string MapName => _curMapData?.mapName ?? "None";

    public string MapBGM => _curMapData?.bgm ?? "";

    /// <summary>The piece that the user has chosen in place of the map's music; empty for none.</summary>
    public string OwnMusic { get; set; } = "";

    public bool customBGM => OwnMusic != "";

    public bool IsHub => _curMapData?.isHub == true;

    /// <summary>The running instance of the map; 0 for none.</summary>
    public ulong RoomId { get; set; }

    /// <summary>What the user has gathered.</summary>
    public uint LeafCount { get; set; }

    /// <summary>Those in which the user stands.</summary>
    public IReadOnlyList<ulong> MatchAreas => _matchAreas;

    public void RegisterMatchArea(ulong elementId, UserElementStatus status)
    {
        if (status == UserElementStatus.Use) _matchAreas.Add(elementId);
        else if (status == UserElementStatus.Release) _matchAreas.Remove(elementId);
    }

    /// <summary>The server tells how the map has changed on which the user may be.</summary>
    public void UpdateMapInfo(MapInfo mapInfo)
    {
        if (_curMapData is not { } map || map.mapId != mapInfo.Id) return;
        map.Describe(mapInfo);
        onMapInfoChange?.Invoke(map);
    }

    /// <summary>None: the user has left the world.</summary>
    internal void Arrive(MapData? map)
    {
        _curMapData = map;
        _matchAreas.Clear();
    }

    /// <summary>After each sign-in on the socket.</summary>
    public partial void Init();

    /// <summary>The server still holds the user's place: takes it up again, or asks whether to.</summary>
    public partial void AskReconnectWorld();
}
