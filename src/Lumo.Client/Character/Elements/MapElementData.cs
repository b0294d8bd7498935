using Com.Orvin.Protobuf.World;
using Lumo.World.Element;

namespace Lumo.App.Produce;

/// <summary>
/// What the server says of an element, and the component made for it; none for one that stands in the scene.
/// </summary>
public record MapElementData(MapElementComponent? obj, MapElement element);
