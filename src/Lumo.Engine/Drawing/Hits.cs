namespace Lumo.Engine;

/// <summary>
/// A rectangle that a pointer can reach, with the pointer's place in its own space; that may lie outside of its area.
/// </summary>
internal readonly record struct Reached(RectNode Node, Vector2 Local, Camera? Camera)
{
    public bool Inside => Node.Area.Contains(Local);
}

/// <summary>Finds what lies under a pointer.</summary>
internal static class Hits
{
    static readonly CanvasWalk Walk = new();

    /// <summary>
    /// Lists, topmost first, every active rectangle whose area grown by the margin holds the point and that no mask,
    /// gate, group or switched-off canvas keeps from it; world canvases come last, the nearest first. Whether a
    /// rectangle takes pointers is for the caller to say.
    /// </summary>
    public static void At(Vector2 screen, List<Reached> into, float margin = 0)
    {
        into.Clear();
        Ui.UpdateCanvases();
        Walk.CollectScreen(forHits: true);
        AddReached(screen, into, margin, null);
        AddWorld(screen, into);
    }

    static void AddWorld(Vector2 screen, List<Reached> into)
    {
        using var _ = Scratch<WorldHit>.Rent(out var hits);
        foreach (var canvas in Canvas.Shown)
        {
            if (Meet(canvas, screen) is { } hit) hits.Add(hit);
        }

        hits.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        foreach (var (canvas, point, _) in hits)
        {
            Walk.Clear();
            Walk.Add(canvas, forHits: true);
            AddReached(point, into, 0, canvas.Viewer);
        }
    }

    static WorldHit? Meet(Canvas canvas, Vector2 screen)
    {
        if (canvas.Mode != CanvasMode.World || !canvas.IsRoot || canvas.Get<PointerGate>() == null) return null;
        if (canvas.Node is not RectNode rect || !rect.ScreenToLocal(screen, out var local)) return null;
        if (!rect.Area.Contains(local)) return null;
        var distance = Vector3.Distance(rect.PointToWorld(new Vector3(local, 0)), canvas.Viewer!.Node.Position);
        return new WorldHit(canvas, local - new Vector2(rect.Area.X, rect.Area.Y), distance);
    }

    static void AddReached(Vector2 point, List<Reached> into, float margin, Camera? camera)
    {
        for (var layer = Walk.LayerCount - 1; layer >= 0; layer--)
        {
            var placed = Walk.Layer(layer);
            for (var i = placed.Length - 1; i >= 0; i--)
            {
                ref readonly var p = ref placed[i];
                if (!Holds(p.Matrix, p.Area, point, margin, out var local) || !Unmasked(p.Clip, point)) continue;
                into.Add(new Reached(p.Node, local, camera));
            }
        }
    }

    static bool Unmasked(int clip, Vector2 point)
    {
        for (; clip >= 0; clip = Walk.Clips[clip].Outer)
        {
            if (!Holds(Walk.Clips[clip].Matrix, Walk.Clips[clip].Area, point, 0, out _)) return false;
        }

        return true;
    }

    static bool Holds(Matrix3x2 matrix, RectF area, Vector2 point, float margin, out Vector2 local)
    {
        var invertible = Matrix3x2.Invert(matrix, out var inverse);
        local = Vector2.Transform(point, inverse);
        var grown = new RectF(area.X - margin, area.Y - margin, area.Width + 2 * margin, area.Height + 2 * margin);
        return invertible && grown.Contains(local);
    }

    /// <param name="Point">From the lower left corner of the canvas.</param>
    readonly record struct WorldHit(Canvas Canvas, Vector2 Point, float Distance);
}
