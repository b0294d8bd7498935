using Com.Orvin.Protobuf.World;

namespace Lumo.App.Produce;

/// <summary>A thing on the map that people can use.</summary>
public class LocalElementData(RoomElementInfo info)
{
    /// <summary>Its state now; replaced whole.</summary>
    public RoomElementInfo elementInfo = info;
}
