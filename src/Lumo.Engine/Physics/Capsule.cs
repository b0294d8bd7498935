namespace Lumo.Engine;

/// <summary>All points within a radius of the line from the centre minus half to the centre plus half.</summary>
readonly record struct Capsule(Vector3 Center, Vector3 Half, float Radius)
{
    /// <summary>Upright in a node, whose wider side scales the radius. The height includes both caps.</summary>
    public static Capsule Of(in Matrix4x4 toWorld, Vector3 center, float radius, float height)
    {
        var up = toWorld.Y.AsVector3();
        radius *= MathF.Sqrt(Math.Max(toWorld.X.LengthSquared(), toWorld.Z.LengthSquared()));
        var half = height / 2 - radius / Math.Max(up.Length(), 1e-6f);
        return new Capsule(Vector3.Transform(center, toWorld), up * Math.Max(half, 0), radius);
    }

    /// <summary>The nearest place outside.</summary>
    public Vector3 Expel(Vector3 point)
    {
        var along = Math.Clamp(Vector3.Dot(point - Center, Half) / (Half.LengthSquared() + 1e-12f), -1, 1);
        var core = Center + Half * along;
        var squared = Vector3.DistanceSquared(point, core);
        return squared >= Radius * Radius || squared == 0
            ? point : core + (point - core) * (Radius / MathF.Sqrt(squared));
    }
}
