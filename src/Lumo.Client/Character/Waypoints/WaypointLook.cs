namespace Lumo.World;

/// <summary>How one part of a way point looks, over its object or at the edge of the screen.</summary>
readonly record struct WaypointLook(
    Color Color, float Size, Vector2 Offset, float Turn, bool Fades, bool Scales, bool Grows, bool Hidden)
{
    /// <summary>Keeps its strength up to the last part of the range.</summary>
    public bool FadesAtEnd { get; init; }

    /// <summary>Places the part; answers whether it shows at all.</summary>
    public bool Place(RectNode part, WaypointRange range, float distance)
    {
        var shown = !Hidden && range.Holds(distance);
        var size = Size * (Scales ? range.Scale(distance, Grows) : 1);
        part.LocalScale = shown ? new Vector3(size, size, 1) : Vector3.Zero;
        if (!shown) return false;
        part.LocalPosition = new Vector3(Offset, 0);
        part.LocalAngles = new Vector3(0, 0, Turn);
        return true;
    }

    public float Alpha(WaypointRange range, float distance) =>
        Fades ? range.Fade(distance) : FadesAtEnd ? range.FadeAtEnd(distance) : Color.A;
}
