namespace Lumo.App.Panel;

/// <summary>Circles round a pivot and looks at a target.</summary>
public class Preview : Component
{
    public SceneObject? pivot, target;

    /// <summary>Degrees a second.</summary>
    public float speed = 10;

    protected override void OnFrame()
    {
        if (!pivot || !target) return;
        var (axis, centre) = (pivot.Node.Up, pivot.Node.Position);
        var turn = Quaternion.CreateFromAxisAngle(axis, float.DegreesToRadians(speed * Clock.Delta));
        Node.Position = centre + Vector3.Transform(Node.Position - centre, turn);
        Node.LookAt(target.Node.Position);
    }
}
