/*
 * Keeps the elements of a world map in step with what the server reports, under the server's ids.
 * InitElements fills the map from prepared data, ActiveElements wakes it when the user arrives,
 * and CreatMapElement, UpdateMapElement and DestoryMapElement follow later changes. Elements that
 * stand in the scene are found through elementHelper and are only shown or hidden. Those made from
 * assets are also listed in _dynamicElements, which decides what gets destroyed.
 */
using Com.Orvin.Protobuf.World;
using Lumo.AssetBundles;
using Lumo.World.Element;

namespace Lumo.App.Produce;

// The places of a world map that the server knows: some stand in the scene, others are made from assets.
public partial class Produce3DScene
{
    const float ProbeLength = 50;

    /// <summary>
    /// By server id, for both kinds. FindMapElement turns a component that was destroyed meanwhile
    /// into null.
    /// </summary>
    readonly Dictionary<ulong, MapElementComponent> _elements = [];

    /// <summary>Those that were made from assets. They belong to the scene.</summary>
    readonly List<MapElementComponent> _dynamicElements = [];

    public WorldMapElementHelper? elementHelper;

    /// <summary>
    /// Binds what stands in the scene, which sleeps until <see cref="ActiveElements"/>, and takes over what was made
    /// for the map. Whatever the server does not name is hidden.
    /// </summary>
    /// <param name="prepared">By element key.</param>
    public void InitElements(IReadOnlyDictionary<string, MapElementData> prepared)
    {
        foreach (var place in elementHelper.OrNull()?.GetAllElements() ?? [])
        {
            if (!place || !place.isStatic) continue;
            // A prepared entry without an object stands for a static element, and its key must
            // equal the name of the place's object.
            if (prepared.GetValueOrDefault(place.Object.Name) is not { obj: null, element: var element } || !place.asset)
            {
                place.Object.Active = false;
                continue;
            }

            place.asset.Fill(element);
            place.asset.ElementActive = false;
            Show(place, element);
        }

        // Elements of an earlier call go first, or their ids would make new ones look like
        // duplicates below.
        ClearElements();
        foreach (var (component, element) in prepared.Values)
        {
            if (!component) continue;
            if (_elements.ContainsKey(element.Id))
            {
                // The id is taken, so the component already there gets the data and the spare
                // instance is destroyed.
                UpdateMapElement(element);
                AssetManager.Instance.DestroyInstance(component);
            }
            else Place(component, element);
        }
    }

    public MapElementComponent? FindMapElement(ulong id) => _elements.GetValueOrDefault(id).OrNull();

    public void UpdateMapElement(MapElement element) => FindMapElement(element.Id).OrNull()?.OnUpdateElement(element);

    /// <summary>An element has appeared while people are on the map.</summary>
    public async Task CreatMapElement(MapElement element)
    {
        if (FindMapElement(element.Id)) UpdateMapElement(element);
        else if (!element.IsStatic)
        {
            var made = await AssetManager.Instance.InstantiateAsync<MapElementComponent>(
                element.AssetName, Node, AssetLoadMode.Silent);
            if (made.asset.OrNull() is not { } component) return;
            // During the wait the scene may have gone or another call may have placed the same id;
            // the new instance is then surplus.
            if (Alive && !FindMapElement(element.Id)) Place(component, element);
            else AssetManager.Instance.DestroyInstance(component);
        }
        else if (Placeholder(element).OrNull() is { } place)
        {
            if (place.asset.OrNull() is not { } asset) return;
            asset.OnUpdateElement(element);
            Show(place, element);
            asset.ElementActive = true;
        }
    }

    public void DestoryMapElement(ulong id)
    {
        if (!_elements.Remove(id, out var component) || !component) return;
        component.OnDestoryElement();
        // Being in the list means it was made from an asset. One that belongs to the scene is only
        // hidden, so CreatMapElement can show it again.
        if (_dynamicElements.Remove(component)) AssetManager.Instance.DestroyInstance(component);
        else component.Object.Active = false;
    }

    /// <summary>The user has arrived.</summary>
    public void ActiveElements()
    {
        foreach (var element in _elements.Values) element.OrNull()?.ElementActive = true;
    }

    /// <summary>Destroys what was made from assets.</summary>
    public void ClearElements()
    {
        foreach (var element in _dynamicElements)
        {
            if (!element) continue;
            _elements.Remove(element.Id);
            AssetManager.Instance.DestroyInstance(element);
        }

        _dynamicElements.Clear();
    }

    public override string ToString() => "[\n" + string.Concat(_elements.Select(
        entry => $"{entry.Key}: {{\n{entry.Value.ToString()?.Replace("\n", "\n  ")}}}\n")) + "]";

    protected override void OnCreated()
    {
        if (!elementHelper) elementHelper = InChildren<WorldMapElementHelper>(inactive: true);
    }

    ElementOptions? Placeholder(MapElement element) =>
        elementHelper.OrNull()?.FindElement(element.ElementKey, element.Type);

    /// <summary>
    /// Null or fewer than three numbers give zero, and further ones are ignored: [1, 2] becomes (0,
    /// 0, 0), [1, 2, 3, 4] becomes (1, 2, 3).
    /// </summary>
    static Vector3 Vector(IReadOnlyList<float> numbers) =>
        numbers is [var x, var y, var z, ..] ? new Vector3(x, y, z) : Vector3.Zero;

    /// <summary>
    /// Callers must have checked place.asset. An entry with the same id is replaced.
    /// </summary>
    void Show(ElementOptions place, MapElement element)
    {
        var component = place.asset!;
        _elements[element.Id] = component;
        place.Object.Active = component.Object.Active = true;
        component.Command = element.Command;
    }

    void Place(MapElementComponent component, MapElement element)
    {
        component.Object.Name = element.ElementKey;
        component.Node.SetParent(Node, keepWorld: false);
        var place = Vector(element.Location);
        // The ray only looks down from the given place. From height 10, ground at 2 is hit and
        // used; ground at -45 is 55 away, out of reach, so the element stays at 10.
        if (element.HeightAdapt && Phys.Ray(place, -Vector3.UnitY, ProbeLength, Phys.Ground, out var ground))
            place = ground.Point;
        component.Node.Place(place, Maths.FromAngles(Vector(element.Angle)));
        component.Fill(element);
        component.ElementActive = true;
        _dynamicElements.Add(component);
        _elements[element.Id] = component;
        component.Object.Active = true;
        component.Command = element.Command;
    }
}
