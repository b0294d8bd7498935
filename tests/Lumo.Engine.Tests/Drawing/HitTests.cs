namespace Lumo.Engine.Tests.Drawing;

public class HitTests : CanvasTest
{
    [Fact]
    public void Hits_go_against_the_drawing_order()
    {
        RectNode lifted = Box(0, 0, 100, 100), early = Box(0, 0, 100, 100);
        RectNode child = Box(0, 0, 100, 100, early), late = Box(0, 0, 100, 100);
        var canvas = lifted.Add<Canvas>();
        (canvas.OwnOrder, canvas.Order) = (true, 53);
        RectNode between = NewCanvas(50), above = NewCanvas(60);
        Assert.Equal([above, lifted, between, late, child, early, Root], At(50, 50));
    }

    [Fact]
    public void Masks_gates_and_groups_close_what_is_below_them()
    {
        var parent = Box(0, 0, 100, 100);
        var child = Box(50, 0, 100, 100, parent);
        child.Add<Canvas>().OwnOrder = true;
        Assert.Contains(child, At(120, 50));

        parent.Add<RectMask>();
        Assert.DoesNotContain(child, At(120, 50));

        var group = parent.Add<UiGroup>();
        group.Alpha = 0;
        Assert.Contains(child, At(70, 50));
        group.BlocksPointers = false;
        Assert.DoesNotContain(child, At(70, 50));
        child.Add<UiGroup>().IgnoreParents = true;
        Assert.Contains(child, At(70, 50));

        Root.Get<PointerGate>()!.Enabled = false;
        Assert.Empty(At(70, 50));
    }

    [Fact]
    public void World_canvases_are_reached_along_the_cameras_ray_nearest_first()
    {
        new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        RectNode far = Sign(9), near = Sign(4);
        Sign(-4);
        Assert.Equal([Root, near, far], At(540, 1170));
        Assert.Equal([Root, near], At(740, 1170));

        var between = Sign(6);
        Assert.Equal([Root, near, between, far], At(540, 1170));

        static RectNode Sign(float distance)
        {
            var sign = NewCanvas(0);
            sign.Get<Canvas>()!.Mode = CanvasMode.World;
            (sign.SizeDelta, sign.LocalScale, sign.Position) =
                (new Vector2(100), new Vector3(0.01f), new Vector3(0, 0, distance));
            return sign;
        }
    }

    static List<RectNode> At(float x, float y)
    {
        List<Reached> reached = [];
        Hits.At(new Vector2(x, y), reached);
        return [.. reached.Select(r => r.Node)];
    }
}
