using Com.Orvin.Protobuf.World;

namespace Lumo.App;

/// <summary>Replaces all that the client knows of the world.</summary>
public partial class RebuildWorldProxy : BaseProxy
{
    public partial void ParseData(UserWorldInfo? world);
}
