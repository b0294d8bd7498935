namespace Lumo.Engine;

/// <summary>An upright rectangle by its corners.</summary>
internal readonly record struct Box(Vector2 Min, Vector2 Max)
{
    public bool Empty => !(Min.X < Max.X && Min.Y < Max.Y);

    public static Box Around(RectF area, in Matrix3x2 m)
    {
        var centre = Vector2.Transform(area.Center, m);
        var (across, up) = (new Vector2(m.M11, m.M12) * area.Width, new Vector2(m.M21, m.M22) * area.Height);
        var half = (Vector2.Abs(across) + Vector2.Abs(up)) / 2;
        return new Box(centre - half, centre + half);
    }

    public Box Within(Box other) => new(Vector2.Max(Min, other.Min), Vector2.Min(Max, other.Max));

    public bool Holds(Box other) =>
        Min.X <= other.Min.X && Min.Y <= other.Min.Y && Max.X >= other.Max.X && Max.Y >= other.Max.Y;

    public Box Grown(float by) => new(Min - new Vector2(by), Max + new Vector2(by));
}
