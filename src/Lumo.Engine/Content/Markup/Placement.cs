/*
 * Turns an element's place and size attributes into anchors, pivot, offset, layout items and
 * fitters on its object. Apply does the work for a Seat, which SeatIn reads from the parent;
 * SeatIn does not return Alone, so the caller must pass that for a root. Anchor first writes the
 * whole rect, then the sizes refine it. Each axis is then described to a group by Ask, fitted by
 * Fit, or, for a root, possibly both.
 */
namespace Lumo.Engine;

/// <summary>What places an object: nothing yet, as for a root; its own anchors; or a group.</summary>
internal enum Seat { Alone, Free, Row, Column, Grid }

/// <summary>Turns the short words for place and size into anchors, layout items and fitters.</summary>
internal static class Placement
{
    const int X = 0, Y = 1;

    /// <summary>Row by row from the lower left.</summary>
    static readonly string[] Spots =
        ["bottomleft", "bottom", "bottomright", "left", "center", "right", "topleft", "top", "topright"];

    /// <summary>
    /// The spots must come first: ReadPlace takes an index below Spots.Length as a spot, while the
    /// last three words only set its flags.
    /// </summary>
    static readonly string[] PlaceWords = [.. Spots, "wide", "tall", "fill"];

    public static Seat SeatIn(SceneObject parent) => parent.Get<LayoutGroup>() switch
    {
        RowGroup => Seat.Row,
        ColumnGroup => Seat.Column,
        GridGroup => Seat.Grid,
        _ => Seat.Free,
    };

    public static void Apply(ElementReader e, Seat seat)
    {
        var rect = e.Object.Rect;
        var free = e.Has("At") || e.Has("Anchors") || e.Element["Measure"] == "true";
        // Relies on the order of Seat: the values from Row on stand for a group that places its
        // children.
        var grouped = seat >= Seat.Row && !free;
        if (seat >= Seat.Row && free) e.Part<LayoutItem>().Ignore = true;

        Span<Size> sizes = [ReadSize(e, "W"), ReadSize(e, "H")];
        // Must precede the sizes, because it assigns SizeDelta as a whole and sets the anchors
        // that Fits reads.
        Anchor(e, sizes, grouped);
        if (e.Pair("Size") is { } delta) rect.SizeDelta = delta;
        for (var axis = X; axis <= Y; axis++)
        {
            // W and H win over Size on their own axis: a Size of 100 by 50 with a W of 80 ends as
            // 80 by 50.
            if (sizes[axis].Length is { } length) rect.SizeDelta = rect.SizeDelta.WithElement(axis, length);

            // A root may be copied into a group or anywhere else, so it is prepared for both.
            var mayBeGrouped = grouped || (seat == Seat.Alone && !free);
            if (mayBeGrouped && !(axis == X && e.Element.UsualWidth)) Ask(e, axis, sizes[axis], seat);
            if (!grouped && sizes[axis].Length == null && Fits(e, axis, sizes[axis])) Fit(e.Part<SizeFit>(), axis);
        }

        Limits(e, grouped);
        if (e.Pair("Scale") is { } scale) rect.LocalScale = new Vector3(scale, 1);
        if (e.Length("Turn") is { } turn) rect.LocalAngles = new Vector3(0, 0, turn);
    }

    static Size ReadSize(ElementReader e, string name) => e.Text(name) switch
    {
        null => default,
        "fit" => new Size(null, Fit: true, Fill: false),
        "fill" => new Size(null, Fit: false, Fill: true),
        _ => new Size(e.Length(name), Fit: false, Fill: false),
    };

    static void Anchor(ElementReader e, ReadOnlySpan<Size> sizes, bool grouped)
    {
        var rect = e.Object.Rect;
        var (place, wide, tall) = e.Value("At", ReadPlace) ?? (new Vector2(0.5f), false, false);
        var (left, top, right, bottom) = e.Value("Inset", e.Style.Sides) ?? default;
        Vector2 low = new(left, bottom), high = new(right, top);
        Vector2 min = place, max = place, position = default, delta = default;
        for (var axis = X; axis <= Y; axis++)
        {
            // A length or "fit" beats "wide" and "tall". A spanned axis with insets 10 and 30 gets
            // the offset (10 - 30) / 2 = -10 and the delta -40. Otherwise an inset pushes away
            // from the edge the object sits on, and at the centre the two are subtracted.
            var spans = (axis == X ? wide : tall) && sizes[axis] is { Length: null, Fit: false };
            if (sizes[axis].Fill ? !grouped : spans)
            {
                (min[axis], max[axis], place[axis]) = (0, 1, 0.5f);
                (position[axis], delta[axis]) = ((low[axis] - high[axis]) / 2, -low[axis] - high[axis]);
            }
            else position[axis] = (place[axis] < 1 ? low[axis] : 0) - (place[axis] > 0 ? high[axis] : 0);
        }

        // Replaces the anchors alone; pivot and delta still come from At and Inset.
        if (e.Value("Anchors", text => new Vector4(ValueText.Numbers(text, 4, e.Style))) is { } anchors)
            (min, max) = (new Vector2(anchors.X, anchors.Y), new Vector2(anchors.Z, anchors.W));
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta) = (min, max, place, delta);
        rect.AnchoredPosition = e.Pair("Pos") ?? position;
        if (e.Pair("Pivot") is { } pivot) rect.Pivot = pivot;
    }

    static (Vector2 Place, bool Wide, bool Tall) ReadPlace(string text)
    {
        var (place, wide, tall) = (new Vector2(0.5f), false, false);
        foreach (var word in ValueText.Words(text))
        {
            var choice = ValueText.Choice(word, PlaceWords);
            // "top" is index 7, so column 7 % 3 = 1 and row 7 / 3 = 2, halved to (0.5, 1). A later
            // spot replaces an earlier one.
            if (choice < Spots.Length) place = new Vector2(choice % 3, choice / 3) / 2;
            wide |= word is "wide" or "fill";
            tall |= word is "tall" or "fill";
        }
        return (place, wide, tall);
    }

    /// <summary>
    /// Asked only for an axis that has no length and is not left to a group. "fit" decides alone;
    /// otherwise Size, Ratio or anchors that lie apart already give the size.
    /// </summary>
    static bool Fits(ElementReader e, int axis, Size size)
    {
        var rect = e.Object.Rect;
        var given = e.Has("Size") || e.Has("Ratio") || rect.AnchorMin[axis] != rect.AnchorMax[axis];

        // A root canvas takes the size of its target. One that comes by "Use" is added only after the placing.
        var rootCanvas = e.Object.Get<CanvasScale>() != null
            || rect.Parent is not RectNode && e.Element.Uses.Exists(use => use.Tag == nameof(Canvas));
        return size.Fit || !given && !rootCanvas;
    }

    static void Fit(SizeFit fitter, int axis)
    {
        if (axis == X) fitter.Horizontal = Engine.Fit.Preferred;
        else fitter.Vertical = Engine.Fit.Preferred;
    }

    /// <summary>Columns stretch every child that does not ask for a width.</summary>
    static void Ask(ElementReader e, int axis, Size size, Seat seat)
    {
        if (size.Length is { } length)
        {
            if (axis == X) e.Part<LayoutItem>().Width = length;
            else e.Part<LayoutItem>().Height = length;
        }
        else if (axis == X && (size.Fill || size.Fit && seat == Seat.Column))
        {
            // "fit" in a column needs an explicit 0, since saying nothing there means being
            // stretched.
            e.Part<LayoutItem>().FlexWidth = size.Fill ? 1 : 0;
        }
        else if (axis == Y && size.Fill)
        {
            e.Part<LayoutItem>().FlexHeight = 1;
        }
    }

    static void Limits(ElementReader e, bool grouped)
    {
        if (e.Length("MinW") is { } minWidth) e.Part<LayoutItem>().MinWidth = minWidth;
        if (e.Length("MinH") is { } minHeight) e.Part<LayoutItem>().MinHeight = minHeight;
        if (e.Length("MaxW") is { } maxWidth) e.Part<LayoutItem>().MaxWidth = maxWidth;
        if (e.Length("MaxH") is { } maxHeight) e.Part<LayoutItem>().MaxHeight = maxHeight;
        if (e.Value("Ratio", ReadRatio) is not { } ratio) return;
        var aspect = e.Part<AspectFit>();
        aspect.Ratio = ratio;
        // A lone H lets the height lead; with W, or in a group, the width leads.
        if (e.Has("H") && !e.Has("W")) aspect.Mode = AspectMode.HeightRules;
        else aspect.Mode = e.Has("W") || grouped ? AspectMode.WidthRules : AspectMode.Inside;
    }

    /// <summary>
    /// "16:9" gives about 1.78; a zero or negative side, or any count of parts but two, throws.
    /// </summary>
    static float ReadRatio(string text) =>
        Array.ConvertAll(text.Split(':'), ValueText.Number) is [> 0 and var width, > 0 and var height]
            ? width / height
            : throw new MarkupException("\"width:height\" is expected.");

    /// <summary>
    /// The default value, with no length and both flags false, means that the attribute is absent.
    /// </summary>
    readonly record struct Size(float? Length, bool Fit, bool Fill);
}
