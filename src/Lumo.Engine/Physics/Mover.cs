namespace Lumo.Engine;

/// <summary>Moves its node in fixed steps. Disabled, it leaves the node to others.</summary>
public abstract class Mover : Component
{
    private protected Mover()
    {
    }

    internal SteppedNode Pose => field ??= new SteppedNode(Node);

    /// <summary>False takes it out of every phase.</summary>
    internal virtual bool Moves => true;

    internal override void Entered()
    {
        Pose.Jump();
        Movers.All.Add(this);
    }

    internal override void Left() => Pose.Settle();

    internal abstract void Step(float dt);

    /// <summary>A platform has moved from there and turned. Who stands on it goes along.</summary>
    internal virtual void Carry(Node platform, Vector3 from, Quaternion turn)
    {
    }
}
