using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Lumo.Engine;

readonly record struct Triangle(Vector3 A, Vector3 B, Vector3 C) : ISupportMappable
{
    /// <summary>Neighbours overlap by this share, so that no ray slips through along their edge.</summary>
    const float Seam = 1e-4f;

    /// <summary>Not normalised.</summary>
    public Vector3 Normal => Vector3.Cross(B - A, C - A);

    /// <summary>The two corners of the rectangle around it, seen from above.</summary>
    public (Vector2 Min, Vector2 Max) Outline
    {
        get
        {
            var (min, max) = (Vector3.Min(Vector3.Min(A, B), C), Vector3.Max(Vector3.Max(A, B), C));
            return (new Vector2(min.X, min.Z), new Vector2(max.X, max.Z));
        }
    }

    public Triangle Moved(in Matrix4x4 by) =>
        new(Vector3.Transform(A, by), Vector3.Transform(B, by), Vector3.Transform(C, by));

    /// <summary>From either side; the distance counts in lengths of the direction.</summary>
    public bool Cast(Vector3 from, Vector3 direction, out float distance)
    {
        var (first, second, start) = (B - A, C - A, from - A);
        var (p, q) = (Vector3.Cross(direction, second), Vector3.Cross(start, first));
        var scale = 1 / Vector3.Dot(first, p);
        var (u, v) = (Vector3.Dot(start, p) * scale, Vector3.Dot(direction, q) * scale);
        distance = Vector3.Dot(second, q) * scale;
        return u >= -Seam && v >= -Seam && u + v <= 1 + Seam && distance >= 0;
    }

    /// <summary>Of the surface above or below a point; none beside the triangle and where it stands upright.</summary>
    public float? HeightAt(Vector3 point)
    {
        var normal = Normal;
        if (normal.Y * normal.Y < 1e-8f * normal.LengthSquared()) return null;
        var height = A.Y - (normal.X * (point.X - A.X) + normal.Z * (point.Z - A.Z)) / normal.Y;
        var (on, inside) = (point with { Y = height }, -Seam * normal.LengthSquared());
        return Vector3.Dot(Vector3.Cross(B - A, on - A), normal) >= inside
            && Vector3.Dot(Vector3.Cross(C - B, on - B), normal) >= inside
            && Vector3.Dot(Vector3.Cross(A - C, on - C), normal) >= inside ? height : null;
    }

    public void SupportMap(in JVector direction, out JVector result)
    {
        var (a, b, c) = (Vector3.Dot(A, direction), Vector3.Dot(B, direction), Vector3.Dot(C, direction));
        result = a >= b && a >= c ? A : b >= c ? B : C;
    }

    public void GetCenter(out JVector point) => point = (A + B + C) / 3;
}
