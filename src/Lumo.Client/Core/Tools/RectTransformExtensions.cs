/*
 * Writes edge distances into the two corner offsets of a RectNode: OffsetMin holds left and
 * bottom, OffsetMax right and top, so a setter for one edge keeps the coordinate of its neighbour.
 */
namespace Lumo.App;

/// <summary>Sets edges of a stretched rectangle, as distances inwards from its anchors.</summary>
public static class RectTransformExtensions
{
    public static void SetLeft(this RectNode rect, float left) => rect.OffsetMin = rect.OffsetMin with { X = left };

    /// <summary>
    /// Negated because OffsetMax counts outwards: 10 is stored as X = -10.
    /// </summary>
    public static void SetRight(this RectNode rect, float right) => rect.OffsetMax = rect.OffsetMax with { X = -right };

    public static void SetTop(this RectNode rect, float top) => rect.OffsetMax = rect.OffsetMax with { Y = -top };

    public static void SetBottom(this RectNode rect, float bottom) =>
        rect.OffsetMin = rect.OffsetMin with { Y = bottom };

    public static void SetAll(this RectNode rect, float left, float right, float top, float bottom) =>
        (rect.OffsetMin, rect.OffsetMax) = (new Vector2(left, bottom), new Vector2(-right, -top));
}
