namespace Lumo;

public static class TransformExtensions
{
    /// <summary>Takes the node as a box of the size of its local scale.</summary>
    public static bool IsVisibleFrom(this Node node, Camera camera) =>
        camera.Sees(new Bounds(node.Position, Vector3.Abs(node.LocalScale)));
}
