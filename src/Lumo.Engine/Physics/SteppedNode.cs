namespace Lumo.Engine;

/// <summary>
/// A node that moves in fixed steps and is shown between them, one step late. During the steps it stands where it
/// really is. Whoever else places it outside of them is followed at once.
/// </summary>
sealed class SteppedNode(Node node)
{
    Pose _real = Pose.Of(node), _from = Pose.Of(node), _to = Pose.Of(node);
    (Vector3, Quaternion) _left = (node.LocalPosition, node.LocalRotation);

    /// <summary>Metres that the picture hangs above the real place, or below it.</summary>
    public float Lag { get; set; }

    bool WasPlaced => _left != (node.LocalPosition, node.LocalRotation);

    public void BeginStep()
    {
        if (WasPlaced) Jump();
        else Put(_real);
    }

    public void EndStep()
    {
        _real = Pose.Of(node);
        (_from, _to) = (_to, _real with { Position = _real.Position + Vector3.UnitY * Lag });
        Remember();
    }

    /// <param name="share">How far the frame lies between the last step and the next.</param>
    public void Show(float share)
    {
        if (WasPlaced) Jump();
        else Put(new Pose(
            Vector3.Lerp(_from.Position, _to.Position, share), Quaternion.Slerp(_from.Rotation, _to.Rotation, share)));
    }

    /// <summary>The next picture shows it where it is now.</summary>
    public void Jump()
    {
        _real = _from = _to = Pose.Of(node);
        Lag = 0;
        Remember();
    }

    /// <summary>Leaves the node where it really is.</summary>
    public void Settle()
    {
        if (!WasPlaced) Put(_real);
    }

    void Put(Pose pose)
    {
        node.Place(pose.Position, pose.Rotation);
        Remember();
    }

    void Remember() => _left = (node.LocalPosition, node.LocalRotation);

    readonly record struct Pose(Vector3 Position, Quaternion Rotation)
    {
        public static Pose Of(Node node) => new(node.Position, node.Rotation);
    }
}
