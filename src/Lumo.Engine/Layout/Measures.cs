namespace Lumo.Engine;

/// <summary>How large a rectangle wants to be: first its width, then its height at the width it gets.</summary>
internal static class Measures
{
    const Axis X = Axis.Horizontal, Y = Axis.Vertical;

    public static float Width(in LayoutParts p)
    {
        if (p.Asked(X) >= 0) return p.Limited(X, p.Asked(X));
        if (p.Follows(AspectMode.HeightRules))
        {
            return (p.Asked(Y) >= 0 ? p.Asked(Y) : p.Rect.Area.Height) * p.Aspect!.Ratio;
        }
        return p.Limited(X, Content(p).Width);
    }

    /// <summary>As narrow as a crowded row may make it: labels give way, nothing else does.</summary>
    public static float MinWidth(in LayoutParts p) =>
        p.Asked(X) >= 0 || p.Follows(AspectMode.HeightRules) ? Width(p) : p.Limited(X, Content(p).MinWidth);

    public static float Height(in LayoutParts p, float width)
    {
        if (p.Follows(AspectMode.WidthRules)) return width / p.Aspect!.Ratio;
        if (p.Asked(Y) >= 0) return p.Limited(Y, p.Asked(Y));
        ref var state = ref p.Rect.Layout;
        if (!state.HeightKnown || state.HeightAtWidth != width)
        {
            state.Height = p.Group != null ? Arrangement.Height(p.Rect, p.Group, width)
                : p.Label != null ? p.Label.SizeAt(width).Y
                : p.Picture?.Y ?? HighestChild(p.Rect, width);
            (state.HeightKnown, state.HeightAtWidth) = (true, width);
        }

        return p.Limited(Y, state.Height);
    }

    /// <summary>The width that its own fitters give it, else the one it has.</summary>
    public static float OwnWidth(in LayoutParts p, float present) => p.Fits(X) switch
    {
        Engine.Fit.Preferred => Width(p),
        Engine.Fit.Min => MinWidth(p),
        _ => p.Follows(AspectMode.HeightRules) ? Width(p) : present
    };

    public static float OwnHeight(in LayoutParts p, float width, float present) => p.Fits(Y) switch
    {
        Engine.Fit.Min when p.Group == null => p.Least(Y),
        Engine.Fit.Free when !p.Follows(AspectMode.WidthRules) => present,
        _ => Height(p, width)
    };

    /// <summary>Applies the fitters of a rectangle that no group places.</summary>
    public static void Fit(in LayoutParts p)
    {
        if (p.Fitter == null && p.Aspect == null) return;
        var present = p.Rect.Area.Size;
        Vector2 size;
        if ((p.Follows(AspectMode.Inside) || p.Follows(AspectMode.Around)) && p.Rect.Parent is RectNode parent)
        {
            float byHeight = parent.Area.Height * p.Aspect!.Ratio, byWidth = parent.Area.Width;
            size.X = p.Follows(AspectMode.Inside) ? Math.Min(byHeight, byWidth) : Math.Max(byHeight, byWidth);
            size.Y = size.X / p.Aspect.Ratio;
        }
        else
        {
            size.X = OwnWidth(p, present.X);
            size.Y = OwnHeight(p, size.X, present.Y);
        }

        if (size.X != present.X) p.Rect.SetSize(X, size.X);
        if (size.Y != present.Y) p.Rect.SetSize(Y, size.Y);
    }

    static ref LayoutState Content(in LayoutParts p)
    {
        ref var state = ref p.Rect.Layout;
        if (state.WidthsKnown) return ref state;
        (state.MinWidth, state.Width) = p.Group != null ? Arrangement.Widths(p.Rect, p.Group)
            : p.Label != null ? (0, p.Label.PreferredWidth)
            : p.Picture is { } picture ? (picture.X, picture.X)
            : WidestChild(p.Rect);
        state.WidthsKnown = true;
        return ref state;
    }

    static (float Min, float Preferred) WidestChild(RectNode rect)
    {
        float min = 0, preferred = 0;
        for (var i = 0; i < rect.Count; i++)
        {
            if (!Counts(rect.Child(i), out var child)) continue;
            var stretched = Stretched(child.Rect, X);
            var width = stretched ? Width(child) : OwnWidth(child, child.Rect.SizeDelta.X);
            preferred = Math.Max(preferred, width + Inset(child.Rect, X));
            min = Math.Max(min, (stretched ? MinWidth(child) : width) + Inset(child.Rect, X));
        }

        return (min, preferred);
    }

    static float HighestChild(RectNode rect, float width)
    {
        float height = 0;
        for (var i = 0; i < rect.Count; i++)
        {
            if (!Counts(rect.Child(i), out var child)) continue;
            var r = child.Rect;
            var childWidth = OwnWidth(child, width * (r.AnchorMax.X - r.AnchorMin.X) + r.SizeDelta.X);
            var childHeight = Stretched(r, Y) ? Height(child, childWidth) : OwnHeight(child, childWidth, r.SizeDelta.Y);
            height = Math.Max(height, childHeight + Inset(r, Y));
        }

        return height;
    }

    /// <summary>
    /// Measuring copies take no room, and pictures stretched over a box take the room that the box has.
    /// </summary>
    static bool Counts(Node node, out LayoutParts parts)
    {
        parts = node is RectNode rect && node.Object.Active ? LayoutParts.Of(rect) : default;
        if (parts.Rect == null || parts.Ignored || (parts.Label != null && parts.Label.MeasureOnly)) return false;
        return parts.Picture == null || !Stretched(parts.Rect, X) || !Stretched(parts.Rect, Y);
    }

    static bool Stretched(RectNode rect, Axis axis) => rect.AnchorMin[(int)axis] != rect.AnchorMax[(int)axis];

    /// <summary>The room that a child leaves between itself and the edges it is anchored to.</summary>
    static float Inset(RectNode rect, Axis axis)
    {
        if (Stretched(rect, axis)) return -rect.SizeDelta[(int)axis];
        return rect.AnchorMin[(int)axis] switch
        {
            0 => rect.OffsetMin[(int)axis],
            1 => -rect.OffsetMax[(int)axis],
            _ => 0
        };
    }
}
