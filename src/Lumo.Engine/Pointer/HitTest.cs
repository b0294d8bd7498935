namespace Lumo.Engine;

/// <summary>Says which object a pointer is on.</summary>
static class HitTest
{
    /// <summary>Smaller controls are also hit in a square of this size around them.</summary>
    const float SmallestTarget = 96;

    static readonly List<Reached> Near = [];

    static HitTest() => Loop.OnReset(Near.Clear);

    public static SceneObject? At(Vector2 screen, out Camera? camera)
    {
        Hits.At(screen, Near, SmallestTarget / 2);
        Reached? found = null;
        var nearest = float.MaxValue;
        foreach (var reached in Near)
        {
            var o = reached.Node.Object;
            if (reached.Inside && TakesPointers(o))
            {
                // The margin of a small control yields to a neighbour that is really hit, but not to what it lies on.
                var winsOverMargin = found is not { } small
                    || (Handlers.Has<Selectable>(o) && !Overlap(small.Node, reached.Node));
                if (winsOverMargin) found = reached;
                break;
            }

            var distance = MarginDistance(reached);
            if (distance < nearest && Handlers.Has<Selectable>(o) && TakesPointers(o))
            {
                (found, nearest) = (reached, distance);
            }
        }

        camera = found?.Camera;
        return found?.Node.Object;
    }

    /// <summary>A finger there is meant for the interface, not for the stage behind it.</summary>
    public static bool IsOnControl(Vector2 screen)
    {
        var hit = At(screen, out _);
        return Handlers.Nearest<Selectable>(hit) != null || Handlers.Nearest<ScrollArea>(hit) != null || IsShade(hit);
    }

    /// <summary>It catches pointers, and does nothing with them.</summary>
    public static bool IsShade(SceneObject? hit) =>
        hit != null && Handlers.Nearest<IPointerDown>(hit) == null && Handlers.Nearest<IPointerClick>(hit) == null
        && Handlers.Nearest<IDragging>(hit) == null;

    /// <summary>Whether nothing above an object keeps pointers from it, wherever it is.</summary>
    public static bool MayReach(SceneObject o)
    {
        for (Node? node = o.Node; node != null; node = node.Parent)
        {
            if (node.Get<PointerGate>().OrNull() is { Enabled: false }) return false;
            if (node.Get<UiGroup>().OrNull() is { Enabled: true, BlocksPointers: false }) return false;
        }

        return true;
    }

    /// <summary>The upright box around a rectangle, in virtual pixels.</summary>
    public static RectF ScreenBox(RectNode rect) => ScreenBox(rect, rect.Area);

    /// <summary>The same for any area in the rectangle's own space.</summary>
    public static RectF ScreenBox(RectNode rect, RectF area)
    {
        var canvas = rect.InParents<Canvas>();
        var viewer = canvas != null && canvas.Mode == CanvasMode.World ? Camera.Main : null;
        var (min, max) = (Vector2.PositiveInfinity, Vector2.NegativeInfinity);
        for (var corner = 0; corner < 4; corner++)
        {
            var local = new Vector3(area.X + corner % 2 * area.Width, area.Y + corner / 2 * area.Height, 0);
            var world = rect.PointToWorld(local);
            var point = (viewer != null ? viewer.ToScreen(world) : world).AsVector2();
            (min, max) = (Vector2.Min(min, point), Vector2.Max(max, point));
        }

        return new RectF(min.X, min.Y, max.X - min.X, max.Y - min.Y);
    }

    static bool TakesPointers(SceneObject o)
    {
        var takes = false;
        foreach (var component in o.Components)
        {
            var graphic = component as Graphic;
            if (graphic != null && graphic.MeasureOnly) return false;
            if (!component.Enabled) continue;
            takes |= graphic != null ? graphic.TakesPointers : component is Selectable or ScrollArea or ColorPicker;
        }

        return takes;
    }

    /// <summary>How far the pointer is from a rectangle; infinite outside its smallest target.</summary>
    static float MarginDistance(in Reached reached)
    {
        var area = reached.Node.Area;
        var away = Vector2.Abs(reached.Local - area.Center);
        var reach = Vector2.Max(area.Size, new Vector2(SmallestTarget)) / 2;
        return away.X < reach.X && away.Y < reach.Y
            ? Vector2.Max(away - area.Size / 2, Vector2.Zero).Length()
            : float.PositiveInfinity;
    }

    static bool Overlap(RectNode small, RectNode below) => ScreenBox(below).Contains(ScreenBox(small).Center);
}
