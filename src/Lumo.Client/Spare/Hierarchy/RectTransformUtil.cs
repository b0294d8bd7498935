namespace Utilities;

/// <summary>Makes and arranges rectangles of the interface, and crosses lines with them.</summary>
public static class RectTransformUtil
{
    /// <summary>Pointing inwards from the left, top, right and bottom edge.</summary>
    static readonly Vector2[] Inwards = [Vector2.UnitX, new(0, -1), new(-1, 0), Vector2.UnitY];

    public static SceneObject CreateRectChild(SceneObject parent, string name)
    {
        var child = new SceneObject(name, rect: true);
        SceneObjectUtil.AddChild(parent, child, resetTransform: true, inheritHideFlagsFromParent: true);
        return child;
    }

    public static RectNode CreateRectChild(RectNode parent, string name) => CreateRectChild(parent.Object, name).Rect;

    /// <summary>
    /// The object's rectangle. An object gets one only when it is made, so a plain object is refused.
    /// </summary>
    public static RectNode CreateRect(SceneObject obj) =>
        obj.Rect.OrNull() ?? throw new ArgumentException($"{obj.Path} was made without a rectangle.");

    public static void ExpandRect(SceneObject obj) => ExpandRect(obj.Rect);

    /// <summary>Lets it fill its parent.</summary>
    public static void ExpandRect(RectNode? rect) => SetSize(rect, Vector2.One, isPercent: true);

    public static void SetEdge(SceneObject obj, float top, float bottom, float left, float right) =>
        SetEdge(obj.Rect, top, bottom, left, right);

    public static void SetEdge(RectNode rect, float top, float bottom, float left, float right) =>
        Lumo.App.RectTransformExtensions.SetAll(rect, left, right, top, bottom);

    public static void ResetPosition(SceneObject obj) => ResetPosition(obj.Rect);

    public static void ResetPosition(RectNode rect)
    {
        rect.LocalPosition = rect.LocalPosition with { Z = 0 };
        rect.AnchoredPosition = Vector2.Zero;
    }

    public static void SetAnchor(SceneObject obj, Align anchor) => SetAnchor(obj.Rect, anchor);

    public static void SetAnchor(RectNode? rect, Align anchor)
    {
        if (rect && Enum.IsDefined(anchor)) rect.AnchorMin = rect.AnchorMax = PointOf(anchor);
    }

    public static void SetPivot(SceneObject obj, Align p) => SetPivot(obj.Rect, p);

    public static void SetPivot(RectNode? rect, Align p)
    {
        if (rect && Enum.IsDefined(p)) rect.Pivot = PointOf(p);
    }

    public static void SetSize(SceneObject obj, Vector2 size, bool isPercent) => SetSize(obj.Rect, size, isPercent);

    /// <param name="isPercent">
    /// The size is a share of the parent, 1 for all of it, and the rectangle is centred.
    /// </param>
    public static void SetSize(RectNode? rect, Vector2 size, bool isPercent)
    {
        if (!rect) return;
        if (isPercent)
        {
            (rect.AnchorMin, rect.AnchorMax) = ((Vector2.One - size) / 2, (Vector2.One + size) / 2);
            rect.OffsetMin = rect.OffsetMax = Vector2.Zero;
            return;
        }

        rect.SetSize(Axis.Horizontal, size.X);
        rect.SetSize(Axis.Vertical, size.Y);
    }

    /// <summary>The box round the rectangle in the space of its topmost ancestor.</summary>
    public static Bounds GetRectBounds(RectNode rect)
    {
        Node root = rect;
        while (root.Parent) root = root.Parent;

        Span<Vector3> corners = stackalloc Vector3[4];
        rect.Corners(corners);
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var corner in corners)
        {
            var point = root.PointToLocal(corner);
            (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
        }

        return new Bounds((min + max) / 2, max - min);
    }

    /// <summary>
    /// Tries the left, top, right and bottom edge in turn. The border points inwards from the edge that was met.
    /// </summary>
    public static bool LineRectInterSection(
        Vector2 p1, Vector2 p2, RectNode rect, out Vector2 intersection, out Vector2 border)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.Corners(corners);
        intersection = border = Vector2.Zero;
        for (var edge = 0; edge < corners.Length; edge++)
        {
            var from = corners[edge].AsVector2();
            var to = corners[(edge + 1) % corners.Length].AsVector2();
            if (!LineIntersection(p1, p2, from, to, ref intersection)) continue;
            border = Inwards[edge];
            return true;
        }

        return false;
    }

    /// <summary>
    /// Touching counts as meeting, parallel segments never meet. The point is written only when they do.
    /// </summary>
    public static bool LineIntersection(Vector2 p1, Vector2 p2, Vector2 p3, Vector2 p4, ref Vector2 intersection)
    {
        Vector2 a = p2 - p1, b = p3 - p4, c = p1 - p3;
        var slant = Vector2.Cross(b, a);
        if (slant == 0) return false;

        float alongFirst = Vector2.Cross(c, b) / slant, alongSecond = Vector2.Cross(a, c) / slant;
        if (alongFirst is not (>= 0 and <= 1) || alongSecond is not (>= 0 and <= 1)) return false;
        intersection = p1 + a * alongFirst;
        return true;
    }

    /// <summary>The alignments are numbered in three rows of three, from the top left.</summary>
    static Vector2 PointOf(Align position)
    {
        var (row, column) = Math.DivRem((int)position, 3);
        return new Vector2(column / 2f, 1 - row / 2f);
    }
}
