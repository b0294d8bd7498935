namespace Lumo.Engine.Tests.Physics;

public abstract class PhysicsTest : EngineTest
{
    protected const int Ground = 12;

    /// <param name="center">Of the box.</param>
    /// <param name="size">Along its own axes.</param>
    /// <param name="angles">Degrees.</param>
    /// <param name="layer">0: an obstacle.</param>
    protected static BoxCollider Box(Vector3 center, Vector3 size, Vector3 angles = default, int layer = 0)
    {
        var box = new SceneObject("Box") { Layer = layer }.Add<BoxCollider>();
        box.Node.Place(center, Maths.FromAngles(angles));
        box.Size = size;
        return box;
    }
}
