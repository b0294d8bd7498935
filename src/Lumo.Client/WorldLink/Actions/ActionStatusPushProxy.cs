using Com.Orvin.Protobuf.World.Action;

namespace Lumo.App;

/// <summary>Takes the status of an action into the world model, and tells the avatars by a notice.</summary>
public partial class ActionStatusPushProxy : BaseProxy
{
    /// <param name="push">The status.</param>
    /// <param name="seq">The number of the push that brought it; 0 when the whole world was told anew.</param>
    public partial void ParseData(ActionStatusPushReq push, ulong seq);
}
