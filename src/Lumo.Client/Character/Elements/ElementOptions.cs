using Com.Orvin.Protobuf.World;

namespace Lumo.World.Element;

/// <summary>Stands in a map for an element that the server may name by the name of this object.</summary>
public class ElementOptions : Component
{
    public bool adaptHeight, isStatic = true;
    public float areaRadius;
    public Collider? areaCollider;
    public MapElementComponent? asset;
    public MapElementType type;
}
