using Com.Orvin.Protobuf.World;

namespace Lumo.Server.Catalogue;

/// <summary>All maps with what stands in them.</summary>
internal sealed class Atlas
{
    const string File = "maps.json";

    readonly OrderedDictionary<int, WorldMap> _maps;
    readonly Dictionary<int, (WorldMap Map, Fixture Fixture)> _fixtures = [];
    readonly Dictionary<WorldMap, Ways> _ways;

    public Atlas(CatalogueFiles files)
    {
        _maps = files.Keyed(File, (WorldMap map) => map.Id);
        Require(All.Count(map => map.Hub) == 1, "one map must be the hub");
        foreach (var map in All)
        {
            var hasStart = map.Elements.Any(fixture => fixture.Kind == MapElementType.BornArea);
            Require(hasStart, $"{map.Asset} has no start");
            foreach (var fixture in map.Elements)
            {
                var isPlaced = fixture.Place.Length == 3 && fixture.Turn.Length == 3;
                Require(isPlaced, $"{fixture.Key} needs a place and a turn");
                Require(_fixtures.TryAdd(fixture.Id, (map, fixture)), $"two elements have the id {fixture.Id}");
            }
        }

        _ways = All.ToDictionary(map => map, map => new Ways(files, map.Asset));
        foreach (var (map, portal) in _fixtures.Values.Where(place => place.Fixture.Kind == MapElementType.PortalArea))
        {
            Require(portal.Colours.Length == 2, $"{portal.Key} of {map.Asset} needs two colours");
            Require(TargetOf(portal) is { } target && WayBack(map, target) != null,
                $"{portal.Key} of {map.Asset} leads nowhere, or there is no way back");
        }
    }

    public IReadOnlyList<WorldMap> All => _maps.Values;

    public WorldMap Hub => All.First(map => map.Hub);

    public WorldMap? Find(ulong id) => id <= int.MaxValue ? _maps.GetValueOrDefault((int)id) : null;

    public WorldMap? Find(string asset) => All.FirstOrDefault(map => map.Asset == asset);

    public (WorldMap Map, Fixture Fixture)? FindFixture(ulong id) =>
        id <= int.MaxValue && _fixtures.TryGetValue((int)id, out var found) ? found : null;

    public WorldMap? TargetOf(Fixture portal) => Find(portal.Target);

    public Ways WaysOf(WorldMap map) => _ways[map];

    /// <summary>The portal of <paramref name="target"/> at which people from <paramref name="map"/> arrive.</summary>
    public static Fixture? WayBack(WorldMap map, WorldMap target) =>
        target.Elements.FirstOrDefault(fixture => fixture.Target == map.Asset);

    static void Require(bool holds, string reason)
    {
        if (!holds) throw CatalogueFiles.Broken(File, reason);
    }
}
