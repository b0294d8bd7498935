using Jitter2.Collision;
using Jitter2.LinearMath;

namespace Lumo.Engine;

/// <summary>Every convex collider: a box of three half axes, which may be zero, grown by a radius.</summary>
readonly record struct RoundedBox(Vector3 Center, Vector3 X, Vector3 Y, Vector3 Z, float Radius) : ISupportMappable
{
    /// <summary>Half the size of the upright box around it.</summary>
    public Vector3 Reach => Vector3.Abs(X) + Vector3.Abs(Y) + Vector3.Abs(Z) + new Vector3(Radius);

    public static RoundedBox Box(in Matrix4x4 toWorld, Vector3 center, Vector3 size) => new(
        Vector3.Transform(center, toWorld),
        toWorld.X.AsVector3() * size.X / 2, toWorld.Y.AsVector3() * size.Y / 2, toWorld.Z.AsVector3() * size.Z / 2, 0);

    public static RoundedBox Round(Capsule capsule) =>
        new(capsule.Center, default, capsule.Half, default, capsule.Radius);

    /// <summary>Whether the upright boxes around the two meet.</summary>
    public bool Near(in RoundedBox other) =>
        Vector3.LessThanOrEqualAll(Vector3.Abs(Center - other.Center), Reach + other.Reach);

    public bool Touches(in RoundedBox other) => Near(other) && Touches(other with { Center = default }, other.Center);

    /// <summary>Worked out about the own centre, where numbers are exact.</summary>
    public bool Touches<T>(in T shape, Vector3 at) where T : ISupportMappable =>
        NarrowPhase.Overlap(this with { Center = default }, shape, JQuaternion.Identity, at - Center);

    /// <summary>
    /// The distance at which a ray enters the upright box around it, 0 from inside; none if it misses.
    /// </summary>
    public float? Approach(Vector3 from, Vector3 direction, float length)
    {
        var (reach, inverse) = (Reach + new Vector3(0.001f), Vector3.One / direction);
        var (a, b) = ((Center - from - reach) * inverse, (Center - from + reach) * inverse);
        var (near, far) = (Vector3.MinNumber(a, b), Vector3.MaxNumber(a, b));
        var enters = Math.Max(Math.Max(near.X, near.Y), Math.Max(near.Z, 0));
        return enters <= Math.Min(Math.Min(far.X, far.Y), Math.Min(far.Z, length)) ? enters : null;
    }

    public bool Cast(Vector3 from, Vector3 direction, float length, out float distance, out Vector3 normal)
    {
        (distance, normal) = (0, default);
        if (Approach(from, direction, length) is not { } skipped) return false;
        if (Radius == 0) return CastSides(from, direction, out distance, out normal) && distance <= length;
        var start = from - Center + direction * skipped;
        if (!NarrowPhase.RayCast(this with { Center = default }, start, direction, out var rest, out var found))
            return false;
        (distance, normal) = (skipped + rest, found);
        return rest > 0 && distance <= length;
    }

    /// <summary>Adds the triangles of the box; the surface lies the answered radius around them.</summary>
    public float Surface(List<Triangle> into)
    {
        if (X == default && Z == default)
        {
            into.Add(new Triangle(Center - Y, Center + Y, Center + Y));
            return Radius;
        }

        ReadOnlySpan<Vector3> axes = [X, Y, Z, X, Y];
        for (var i = 0; i < 6; i++)
        {
            // Opposite sides are mirrored, so that all of them face outwards or all inwards.
            var sign = i < 3 ? 1 : -1;
            var (side, right, up) = (Center + axes[i % 3] * sign, axes[i % 3 + 1] * sign, axes[i % 3 + 2]);
            into.Add(new Triangle(side - right - up, side + right - up, side + right + up));
            into.Add(new Triangle(side - right - up, side + right + up, side - right + up));
        }

        return Radius;
    }

    public void SupportMap(in JVector direction, out JVector result)
    {
        Vector3 towards = direction;
        result = Center + Side(X) + Side(Y) + Side(Z) + towards * (Radius / Math.Max(towards.Length(), 1e-20f));

        Vector3 Side(Vector3 axis) => Vector3.Dot(axis, towards) < 0 ? -axis : axis;
    }

    public void GetCenter(out JVector point) => point = Center;

    /// <summary>Exact also at the edges, where a rounded shape has every normal between two sides.</summary>
    bool CastSides(Vector3 from, Vector3 direction, out float distance, out Vector3 normal)
    {
        (distance, normal) = (0, default);
        var toWorld = Matrix4x4.Create(X.AsVector4(), Y.AsVector4(), Z.AsVector4(), new Vector4(Center, 1));
        if (!Matrix4x4.Invert(toWorld, out var toBox)) return false;
        var (start, way) = (Vector3.Transform(from, toBox), Vector3.TransformNormal(direction, toBox));
        var leaves = float.MaxValue;
        for (var i = 0; i < 3; i++)
        {
            if (way[i] == 0 && Math.Abs(start[i]) > 1) return false;
            if (way[i] == 0) continue;
            var side = -Math.Sign(way[i]);
            var enters = (side - start[i]) / way[i];
            if (enters > distance) (distance, normal) = (enters, Vector3.Zero.WithElement(i, side));
            leaves = Math.Min(leaves, (-side - start[i]) / way[i]);
        }

        if (distance == 0 || distance > leaves) return false;
        normal = Vector3.Normalize(Vector3.TransformNormal(normal, Matrix4x4.Transpose(toBox)));
        return true;
    }
}
