namespace Lumo.Character;

/// <summary>
/// Swings the two bones that carry the middle of skirts and coats: the front goes with the leading thigh and the back
/// with the trailing one, so that a stride spreads the cloth and does not pass through it.
/// </summary>
public class HemBones : Component
{
    // The front hangs clear of the legs, and so stays this share of a stride behind the leading one.
    const float Slack = 0.2f;

    public Node front = null!, back = null!;

    /// <summary>The thighs' girth bones, each a child of its joint.</summary>
    public Node left = null!, right = null!;

    // After the solvers, which move the legs.
    protected override void OnView()
    {
        var (a, b) = (Lift(left.Parent!), Lift(right.Parent!));
        Swing(front, Math.Max(a, b) - Slack * Math.Abs(a - b));
        Swing(back, Math.Min(a, b));
    }

    /// <summary>Radians forwards. The sideways term keeps it steady for a leg that points to the side.</summary>
    static float Lift(Node thigh)
    {
        var way = Vector3.Transform(-Vector3.UnitY, thigh.LocalRotation);
        return MathF.Atan2(way.Z, way.X * way.X / 2 - way.Y);
    }

    void Swing(Node hem, float lift)
    {
        hem.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, -lift);
        hem.LocalScale = left.LocalScale * left.Parent!.LocalScale;
    }
}
