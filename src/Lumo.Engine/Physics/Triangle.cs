using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Lumo.Engine;

readonly record struct Triangle(Vector3 A, Vector3 B, Vector3 C) : ISupportMappable
{
    /// <summary>Neighbours overlap by this share, so that no ray slips through along their edge.</summary>
    const float Seam = 1e-4f;

    /// <summary>Not normalised.</summary>
    public Vector3 Normal => Vector3.Cross(B - A, C - A);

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

    public void SupportMap(in JVector direction, out JVector result)
    {
        var (a, b, c) = (Vector3.Dot(A, direction), Vector3.Dot(B, direction), Vector3.Dot(C, direction));
        result = a >= b && a >= c ? A : b >= c ? B : C;
    }

    public void GetCenter(out JVector point) => point = (A + B + C) / 3;
}
