namespace Lumo.Engine;

/// <summary>
/// Finds what must be laid out. A change marks its rectangle and those above only as far as they have measured it; a
/// pass goes down along the marks and wherever a size has changed.
/// </summary>
internal static class LayoutPass
{
    static bool _running;

    /// <summary>A component that layout may depend on has changed, come or gone.</summary>
    public static void Changed(Component component)
    {
        if (component.Object == null || component.Node is not RectNode rect) return;
        Mark(rect);
        if (component is LayoutItem or SizeFit or AspectFit && rect.Parent is RectNode parent) Mark(parent);
    }

    /// <summary>The content of a rectangle has changed: its label, its picture, its children.</summary>
    public static void Mark(RectNode rect)
    {
        if (_running) return;
        while (true)
        {
            var measured = rect.Layout.Measured;
            rect.Layout.Dirty = true;
            rect.Layout.WidthsKnown = rect.Layout.HeightKnown = false;
            if (!measured || rect.Parent is not RectNode parent) break;
            rect = parent;
        }

        MarkPath(rect);
    }

    /// <summary>Code has given a rectangle another size or pivot.</summary>
    public static void Resized(RectNode rect)
    {
        if (_running) return;
        MarkPath(rect);
        if (rect.Parent is RectNode parent && (parent.Layout.Measured || IsPlacedByGroup(rect))) Mark(parent);
    }

    public static void Update(Node root)
    {
        _running = true;
        try
        {
            Visit(root, placed: false, all: false);
        }
        finally
        {
            _running = false;
        }
    }

    public static void Rebuild(RectNode rect)
    {
        // The size of a rectangle in a group is the group's to give.
        var top = rect;
        while (IsPlacedByGroup(top) && top.Object.Active) top = (RectNode)top.Parent!;
        top.Get<Canvas>().OrNull()?.Fit();
        Mark(rect);
        var size = top.Area.Size;
        _running = true;
        try
        {
            if (top != rect) Visit(top, placed: false, all: false);
            Visit(rect, placed: top != rect, all: true);
        }
        finally
        {
            _running = false;
        }

        if (top.Area.Size != size) Resized(top);
    }

    static bool IsPlacedByGroup(RectNode rect) =>
        rect.Parent is RectNode parent && LayoutParts.Of(parent).Group != null && !LayoutParts.Of(rect).Ignored;

    static void MarkPath(Node? node)
    {
        for (; node != null; node = node.Parent)
        {
            if (node is RectNode rect) rect.Layout.Below = true;
        }
    }

    static void Visit(Node node, bool placed, bool all)
    {
        LayoutGroup? group = null;
        if (node is RectNode rect)
        {
            ref var state = ref rect.Layout;
            var mustArrange = all || state.Dirty;
            if (!mustArrange && !state.Below && !state.FollowsParent && state.ArrangedSize == rect.Area.Size) return;
            var parts = LayoutParts.Of(rect);
            if (!placed || parts.Ignored) Measures.Fit(parts);
            group = parts.Group;
            var size = rect.Area.Size;
            if (group != null && (mustArrange || state.ArrangedSize != size)) Arrangement.Place(rect, group, size);
            (state.Dirty, state.Below, state.ArrangedSize) = (false, false, size);
            state.FollowsParent = parts.Aspect != null && parts.Aspect.Mode is AspectMode.Inside or AspectMode.Around;
        }

        for (var i = 0; i < node.Count; i++)
        {
            var child = node.Child(i);
            if (child.Object.Active) Visit(child, group != null, all);
        }
    }
}
