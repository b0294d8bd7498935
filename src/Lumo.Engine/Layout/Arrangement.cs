using System.Buffers;

namespace Lumo.Engine;

/// <summary>The children of one group while they are measured or placed.</summary>
internal readonly ref struct Arrangement
{
    const Axis X = Axis.Horizontal, Y = Axis.Vertical;

    /// <summary>Halvings that find a width to far less than a unit.</summary>
    const int SqueezeSteps = 20;

    readonly LayoutGroup _group;
    readonly Slot[] _rented;
    readonly Span<Slot> _slots;
    readonly Vector2 _padding, _spacing;

    Arrangement(RectNode rect, LayoutGroup group)
    {
        _group = group;
        _rented = ArrayPool<Slot>.Shared.Rent(rect.Count);
        var count = 0;
        for (var i = 0; i < rect.Count; i++)
        {
            if (rect.Child(i) is not RectNode child || !child.Object.Active) continue;
            var parts = LayoutParts.Of(child);
            if (!parts.Ignored) _rented[count++] = new Slot { Parts = parts };
        }

        _slots = _rented.AsSpan(0, count);
        _padding = new Vector2(group.Padding.Left + group.Padding.Right, group.Padding.Top + group.Padding.Bottom);
        _spacing = group switch
        {
            RowGroup row => new Vector2(row.Spacing, 0),
            ColumnGroup column => new Vector2(0, column.Spacing),
            GridGroup grid => grid.Spacing,
            _ => default
        };
    }

    /// <summary>The corner is the upper left one, measured downwards inside the padding.</summary>
    struct Slot
    {
        public LayoutParts Parts;
        public Vector2 Size, Corner;
        public float LeastWidth;
    }

    public static (float Min, float Preferred) Widths(RectNode rect, LayoutGroup group)
    {
        using var children = new Arrangement(rect, group);
        return children.MeasureWidths();
    }

    public static float Height(RectNode rect, LayoutGroup group, float width)
    {
        using var children = new Arrangement(rect, group);
        return Math.Max(0, children.Size(width - children._padding.X) + children._padding.Y);
    }

    public static void Place(RectNode rect, LayoutGroup group, Vector2 size)
    {
        using var children = new Arrangement(rect, group);
        children.Place(size - children._padding);
    }

    public void Dispose()
    {
        _slots.Clear();
        ArrayPool<Slot>.Shared.Return(_rented);
    }

    float Gaps(Axis axis, int count) => _spacing[(int)axis] * Math.Max(0, count - 1);

    ChildSize Mode(Axis axis) => axis == X ? _group.Widths : _group.Heights;

    /// <summary>
    /// Its share of what is left; under <see cref="ChildSize.Fill"/> everybody has one who asks for no size.
    /// </summary>
    float Share(in LayoutParts p, Axis axis)
    {
        if (Mode(axis) == ChildSize.Own) return 0;
        if (p.Flex(axis) >= 0) return p.Flex(axis);
        return Mode(axis) == ChildSize.Fill && p.Asked(axis) < 0 && p.Fits(axis) == Fit.Free ? 1 : 0;
    }

    float PreferredWidth(in LayoutParts p) =>
        Mode(X) == ChildSize.Own ? Measures.OwnWidth(p, p.Rect.SizeDelta.X) : Measures.Width(p);

    float MinWidth(in LayoutParts p) => Mode(X) == ChildSize.Own ? PreferredWidth(p) : Measures.MinWidth(p);

    float PreferredHeight(in Slot s) =>
        Mode(Y) == ChildSize.Own
            ? Measures.OwnHeight(s.Parts, s.Size.X, s.Parts.Rect.SizeDelta.Y)
            : Measures.Height(s.Parts, s.Size.X);

    (float Min, float Preferred) MeasureWidths()
    {
        float min = 0, preferred = 0;
        var grid = _group as GridGroup;
        foreach (ref var slot in _slots)
        {
            var cell = grid != null ? grid.Cell.X : 0;
            var (least, wanted) = cell > 0 ? (cell, cell) : (MinWidth(slot.Parts), PreferredWidth(slot.Parts));
            min = _group is RowGroup ? min + least : Math.Max(min, least);
            preferred = _group is RowGroup ? preferred + wanted : Math.Max(preferred, wanted);
        }

        if (grid != null)
        {
            var columns = grid.Columns > 0 ? grid.Columns : _slots.Length;
            preferred = preferred * columns + Gaps(X, columns);
            if (grid.Columns > 0) min = min * columns + Gaps(X, columns);
        }

        var around = _padding.X + (_group is RowGroup ? Gaps(X, _slots.Length) : 0);
        return (Math.Max(0, min + around), Math.Max(0, preferred + around));
    }

    /// <summary>Gives every child its width and its preferred height, and answers the height of them all.</summary>
    float Size(float width)
    {
        if (_group is GridGroup grid) return SizeGrid(grid, width);
        if (_group is RowGroup) ShareRow(width - Gaps(X, _slots.Length));
        float height = 0;
        foreach (ref var slot in _slots)
        {
            if (_group is not RowGroup) slot.Size.X = WidthInColumn(slot.Parts, width);
            slot.Size.Y = PreferredHeight(slot);
            height = _group is RowGroup ? Math.Max(height, slot.Size.Y) : height + slot.Size.Y;
        }

        return height + Gaps(Y, _slots.Length);
    }

    float WidthInColumn(in LayoutParts p, float width) =>
        Share(p, X) > 0 ? p.Limited(X, width) : Math.Max(MinWidth(p), Math.Min(PreferredWidth(p), width));

    void ShareRow(float room)
    {
        float used = 0;
        foreach (ref var slot in _slots)
        {
            slot.Size.X = Flexible(slot.Parts, X) ? Basis(slot.Parts, X) : PreferredWidth(slot.Parts);
            used += slot.Size.X;
        }

        if (used > room) Squeeze(room);
        else Spread(X, room - used);
    }

    /// <summary>Children that ask for a share begin at nothing, so that equal shares come out equal.</summary>
    bool Flexible(in LayoutParts p, Axis axis) => Mode(axis) != ChildSize.Own && p.Flex(axis) > 0;

    static float Basis(in LayoutParts p, Axis axis) => Math.Max(p.Least(axis), p.Asked(axis));

    void Spread(Axis axis, float left)
    {
        float shares = 0;
        foreach (ref var slot in _slots) shares += Share(slot.Parts, axis);
        if (shares <= 0 || left <= 0) return;
        foreach (ref var slot in _slots)
        {
            var share = Share(slot.Parts, axis);
            if (share <= 0) continue;
            slot.Size[(int)axis] = slot.Parts.Limited(axis, slot.Size[(int)axis] + left * share / shares);
        }
    }

    /// <summary>
    /// Narrows the widest children first, so that a long name gives way and the short word beside it stays whole.
    /// </summary>
    void Squeeze(float room)
    {
        float low = 0, high = Math.Max(0, room);
        foreach (ref var slot in _slots) slot.LeastWidth = Math.Min(slot.Size.X, MinWidth(slot.Parts));
        for (var step = 0; step < SqueezeSteps; step++)
        {
            float cap = (low + high) / 2, used = 0;
            foreach (ref var slot in _slots) used += Math.Clamp(cap, slot.LeastWidth, slot.Size.X);
            if (used > room) high = cap;
            else low = cap;
        }

        var widest = MathF.Floor(low + 0.01f);
        foreach (ref var slot in _slots) slot.Size.X = Math.Clamp(widest, slot.LeastWidth, slot.Size.X);
    }

    float SizeGrid(GridGroup grid, float width)
    {
        var columns = Columns(grid, width);
        var cell = grid.Cell.X > 0 ? grid.Cell.X : (width - Gaps(X, columns)) / columns;
        float top = 0;
        for (var first = 0; first < _slots.Length; first += columns)
        {
            var row = _slots.Slice(first, Math.Min(columns, _slots.Length - first));
            var height = grid.Cell.Y > 0 ? grid.Cell.Y : Highest(row, cell);
            for (var i = 0; i < row.Length; i++)
            {
                (row[i].Size, row[i].Corner) = (new Vector2(cell, height), new Vector2(i * (cell + _spacing.X), top));
            }
            top += height + _spacing.Y;
        }

        return _slots.IsEmpty ? 0 : top - _spacing.Y;
    }

    static float Highest(Span<Slot> row, float width)
    {
        float height = 0;
        foreach (ref var slot in row) height = Math.Max(height, Measures.Height(slot.Parts, width));
        return height;
    }

    int Columns(GridGroup grid, float width)
    {
        if (grid.Columns > 0) return grid.Columns;
        if (grid.Cell.X <= 0) return 1;
        var fitting = (width + _spacing.X + 0.01f) / (grid.Cell.X + _spacing.X);
        return (int)Math.Clamp(fitting, 1, Math.Max(1, _slots.Length));
    }

    void Place(Vector2 room)
    {
        var height = Size(room.X);
        var align = _group.Align.Shares();
        var shift = new Vector2(_group.Padding.Left, _group.Padding.Top);
        if (_group is GridGroup)
        {
            float width = 0;
            foreach (ref var slot in _slots) width = Math.Max(width, slot.Corner.X + slot.Size.X);
            shift += Vector2.Max(default, room - new Vector2(width, height)) * align;
        }
        else
        {
            FillHeight(room.Y);
            LineUp(_group is RowGroup ? X : Y, room, align);
        }

        foreach (ref var slot in _slots)
        {
            var (rect, corner) = (slot.Parts.Rect, slot.Corner + shift);
            rect.AnchorMin = rect.AnchorMax = Vector2.UnitY;
            rect.SizeDelta = slot.Size;
            rect.AnchoredPosition = new Vector2(
                corner.X + slot.Size.X * rect.Pivot.X,
                -corner.Y - slot.Size.Y * (1 - rect.Pivot.Y));
        }
    }

    void FillHeight(float room)
    {
        var used = Gaps(Y, _slots.Length);
        foreach (ref var slot in _slots)
        {
            if (_group is RowGroup && Share(slot.Parts, Y) > 0) slot.Size.Y = slot.Parts.Limited(Y, room);
            else if (Flexible(slot.Parts, Y)) slot.Size.Y = Basis(slot.Parts, Y);
            used += slot.Size.Y;
        }

        if (_group is not RowGroup) Spread(Y, room - used);
    }

    void LineUp(Axis axis, Vector2 room, Vector2 align)
    {
        int along = (int)axis, across = 1 - along;
        var used = Gaps(axis, _slots.Length);
        foreach (ref var slot in _slots) used += slot.Size[along];
        var at = Math.Max(0, room[along] - used) * align[along];
        foreach (ref var slot in _slots)
        {
            slot.Corner[along] = at;
            slot.Corner[across] = (room[across] - slot.Size[across]) * align[across];
            at += slot.Size[along] + _spacing[along];
        }
    }
}
