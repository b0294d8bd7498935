namespace Lumo.Interaction;

/// <summary>An avatar or a thing that an avatar can deal with. Each of the two acts on the other through this.</summary>
public abstract class InteractionBaseController : Component
{
    /// <summary>A walk to it has ended.</summary>
    public virtual void PathFindOver()
    {
    }
}
