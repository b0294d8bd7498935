namespace Lumo.Engine;

/// <summary>A box along the axes by its corners, for culling.</summary>
readonly record struct Hull(Vector3 Min, Vector3 Max)
{
    /// <summary>Joined with any box it gives that box.</summary>
    public static Hull Empty => new(new Vector3(float.MaxValue), new Vector3(float.MinValue));

    public static Hull WholePicture => new(-Vector3.One, Vector3.One);

    public bool IsEmpty => Min.X > Max.X;

    public Vector3 Center => (Min + Max) / 2;

    public static Hull Around(ReadOnlySpan<Vector3> points)
    {
        var box = Empty;
        foreach (var point in points) box = box.With(point);
        return box;
    }

    public static Hull Of(Bounds bounds) => new(bounds.Min, bounds.Max);

    public Bounds ToBounds() => IsEmpty ? default : new Bounds(Center, Max - Min);

    public Hull With(Vector3 point) => new(Vector3.MinNative(Min, point), Vector3.MaxNative(Max, point));

    public Hull With(Hull other) => new(Vector3.MinNative(Min, other.Min), Vector3.MaxNative(Max, other.Max));

    public Hull Grown(float by) => new(Min - new Vector3(by), Max + new Vector3(by));

    public Hull Moved(in Matrix4x4 by)
    {
        if (IsEmpty) return this;
        var (center, half) = (Vector3.Transform(Center, by), (Max - Min) / 2);
        var reach = (Vector4.Abs(by.X) * half.X + Vector4.Abs(by.Y) * half.Y + Vector4.Abs(by.Z) * half.Z).AsVector3();
        return new Hull(center - reach, center + reach);
    }

    public float DistanceTo(Vector3 point) => Vector3.Distance(Vector3.Clamp(point, Min, Max), point);

    /// <summary>Whether a way of length 1 / step leads through it.</summary>
    public bool Meets(Vector3 from, Vector3 step)
    {
        var (a, b) = ((Min - from) * step, (Max - from) * step);
        var (enter, leave) = (Vector3.MinNative(a, b), Vector3.MaxNative(a, b));
        return Math.Max(Math.Max(enter.X, enter.Y), Math.Max(enter.Z, 0))
            <= Math.Min(Math.Min(leave.X, leave.Y), Math.Min(leave.Z, 1));
    }

    /// <summary>
    /// What it covers of a picture, in x and y from -1 to 1; everything when it reaches behind the camera.
    /// </summary>
    public Hull InPicture(in Matrix4x4 toClip)
    {
        var covered = Empty;
        for (var i = 0; i < 8; i++)
        {
            var clip = Vector4.Transform(
                new Vector3((i & 1) == 0 ? Min.X : Max.X, (i & 2) == 0 ? Min.Y : Max.Y, i < 4 ? Min.Z : Max.Z), toClip);
            if (clip.W < 0.001f) return WholePicture;
            covered = covered.With(Vector3.Clamp(clip.AsVector3() / clip.W, -Vector3.One, Vector3.One));
        }

        return covered;
    }
}

/// <summary>The six planes round what a camera sees.</summary>
readonly struct Frustum(in Matrix4x4 toClip)
{
    readonly Matrix4x4 _columns = Matrix4x4.Transpose(toClip);

    public bool Touches(in Hull box) =>
        Between(_columns.X, box) && Between(_columns.Y, box) && Between(_columns.Z, box);

    static bool Inside(Vector4 plane, in Hull box) =>
        Vector3.Sum(Vector3.MaxNative(plane.AsVector3() * box.Min, plane.AsVector3() * box.Max)) + plane.W >= 0;

    bool Between(Vector4 axis, in Hull box) => Inside(_columns.W + axis, box) && Inside(_columns.W - axis, box);
}
