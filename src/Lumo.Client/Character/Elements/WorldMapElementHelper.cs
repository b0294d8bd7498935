using Com.Orvin.Protobuf.World;

namespace Lumo.World.Element;

/// <summary>Knows what stands ready in a map. All of it is hidden until the server names it.</summary>
public class WorldMapElementHelper : Component
{
    public List<ElementOptions> normalElements = [], bornElements = [], portalElements = [], chatElements = [];
    public List<ElementOptions> collectionElements = [], facilityElements = [], doorElements = [];
    public List<ElementOptions> matchElements = [], cableElements = [];

    IEnumerable<List<ElementOptions>> Lists =>
    [
        normalElements, bornElements, portalElements, chatElements, collectionElements, facilityElements, doorElements,
        matchElements, cableElements
    ];

    public List<ElementOptions> GetAllElements() => [.. Lists.SelectMany(list => list)];

    public ElementOptions? FindElement(string elementKey, MapElementType type) => ListOf(type)?.Find(
        element => element && element.Object.Name == elementKey);

    protected override void OnCreated()
    {
        foreach (var element in GetAllElements()) element.OrNull()?.Object.Active = false;
    }

    List<ElementOptions>? ListOf(MapElementType type) => type switch
    {
        MapElementType.NormalArea => normalElements,
        MapElementType.BornArea => bornElements,
        MapElementType.PortalArea => portalElements,
        MapElementType.ChatArea => chatElements,
        MapElementType.CollectionArea => collectionElements,
        MapElementType.FacilityArea => facilityElements,
        MapElementType.DoorArea => doorElements,
        MapElementType.MatchArea => matchElements,
        MapElementType.CableCar => cableElements,
        _ => null
    };
}
