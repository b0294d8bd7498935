namespace Lumo.World;

[Flags]
enum Edge { None, Top = 1, Bottom = 2, Left = 4, Right = 8 }

/// <summary>
/// Where the line from the middle of the screen to something out of sight leaves a rectangle round it.
/// </summary>
/// <param name="Place">From the middle.</param>
/// <param name="Angle">Degrees from upwards, to the left.</param>
/// <param name="At">The edge that it crosses.</param>
readonly record struct ScreenEdge(Vector2 Place, float Angle, Edge At)
{
    /// <param name="offset">Of the thing from the middle, as the camera projects it.</param>
    /// <param name="behind">The thing is behind the camera, which mirrors it.</param>
    /// <param name="bounds">Half the rectangle's size.</param>
    public static ScreenEdge Towards(Vector2 offset, bool behind, Vector2 bounds)
    {
        if (behind) offset = -offset;
        var angle = MathF.Atan2(offset.Y, offset.X) - MathF.PI / 2;
        var (sin, cos) = MathF.SinCos(angle);
        var slope = cos / sin;
        var edge = cos > 0 ? Edge.Top : Edge.Bottom;
        var y = cos > 0 ? bounds.Y : -bounds.Y;
        var x = -y / slope;
        if (x > bounds.X) (x, y, edge) = (bounds.X, -slope * bounds.X, Edge.Right);
        else if (x < -bounds.X) (x, y, edge) = (-bounds.X, slope * bounds.X, Edge.Left);
        return new(new(x, y), float.RadiansToDegrees(angle), edge);
    }
}
