using Com.Orvin.Protobuf.World;

namespace Lumo.Interaction;

/// <summary>One side of an interaction: an avatar, or a thing that avatars use.</summary>
public abstract class InteractionBaseController : Component
{
    /// <summary>The walk to it is over.</summary>
    public virtual void PathFindOver()
    {
    }

    /// <summary>Somebody has gathered leaves here.</summary>
    public virtual void GetLeafReward(LeafReward changeInfo)
    {
    }
}
