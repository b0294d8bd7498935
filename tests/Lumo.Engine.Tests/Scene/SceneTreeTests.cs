namespace Lumo.Engine.Tests;

public class SceneTreeTests : EngineTest
{
    readonly List<string> _seen = [];

    [Fact]
    public void A_template_sleeps_and_its_copy_is_created_whole_before_anything_is_enabled()
    {
        var template = SceneObject.NewTemplate("a");
        Probe.On(template, _seen);
        Probe.On(new SceneObject("b", template.Node), _seen);
        Probe.On(new SceneObject("off", template.Node) { Active = false }, _seen);
        Frames();
        Assert.Empty(_seen);
        Assert.Null(SceneObject.First<Probe>(inactive: true));

        EngineObject.Copy(template);

        Assert.Equal(["a(Clone) created", "b created", "a(Clone) enabled", "b enabled"], _seen);
    }

    [Fact]
    public void Hooks_may_switch_and_destroy_what_is_being_activated()
    {
        var root = new SceneObject("root") { Active = false };
        var (a, b, c) = (Child("a"), Child("b"), Child("c"));
        a.When = hook =>
        {
            if (hook == "created") b.Object.Active = false;
            if (hook == "enabled") EngineObject.DestroyNow(root);
        };

        root.Active = true;

        Assert.Equal(["a created", "c created", "a enabled", "a disabled", "a destroyed", "c destroyed"], _seen);
        Assert.True(root == null && b == null && c == null);

        Probe Child(string name) => Probe.On(new SceneObject(name, root.Node), _seen);
    }

    [Fact]
    public void A_destroyed_object_lives_until_the_sweep_and_then_reads_as_none_with_its_last_values()
    {
        var parent = new SceneObject("parent").Node;
        var child = new SceneObject("child", parent);
        child.Node.LocalPosition = Vector3.One;
        var keys = new HashSet<SceneObject> { child };

        EngineObject.Destroy(child);
        EngineObject.Destroy(child);
        Assert.Same(child, SceneObject.Find("child"));
        Frames();
        child.Node.LocalPosition = Vector3.Zero;

        Assert.True(child == null);
        Assert.Equal(0, parent.Count);
        Assert.Equal(Vector3.One, child!.Node.Position);
        Assert.True(keys.Remove(child));
    }

    [Fact]
    public void Components_that_leave_or_join_during_a_phase_cost_nobody_a_turn()
    {
        var probes = "abcd".Select(name => Probe.On(new SceneObject($"{name}"), _seen)).ToList();
        Frames();
        probes[0].Enabled = false;
        Frames();
        probes[1].When = hook =>
        {
            if (hook != "frame") return;
            probes[0].Enabled = true;
            EngineObject.DestroyNow(probes[1]);
            probes[2].Enabled = false;
        };
        _seen.Clear();

        Frames();

        Assert.Equal(["b frame", "d frame"], _seen.Where(line => line.EndsWith("frame")));
    }

    [Fact]
    public void A_copy_carries_its_data_deep_and_points_into_itself()
    {
        var outside = new SceneObject("outside").Node;
        var original = new SceneObject("root").Add<Holder>();
        var inside = new SceneObject("inside", original.Node).Node;
        original.Fill(inside, outside);
        original.Clicked.Bind(inside, (target, _) =>
        {
            target.Name = "clicked";
            return null;
        });
        original.Clicked.Add(() => _seen.Add("listener"));

        var copy = EngineObject.Copy(original);
        var insideCopy = copy.Node.Child(0);
        copy.Clicked.Invoke();
        copy.rows[0].values[0] = 9;

        Assert.Equal([insideCopy, outside], copy.rows.Select(row => row.node));
        Assert.Equal((insideCopy, 5, 0, "text"), (copy.Hidden, copy.Kept, copy.Counter, copy.Title));
        Assert.Equal(("clicked", "inside"), (insideCopy.Name, inside.Name));
        Assert.Equal(1, original.rows[0].values[0]);
        Assert.Empty(_seen);
    }

    [Fact]
    public void World_values_follow_at_once_and_survive_a_new_parent()
    {
        var parent = new SceneObject("parent").Node;
        var child = new SceneObject("child", parent).Node;
        child.LocalPosition = Vector3.UnitZ;
        Assert.Equal(Vector3.UnitZ, child.Position);

        (parent.LocalAngles, parent.LocalScale, child.LocalAngles) = (new(0, 90, 0), new(1, 2, 3), new(0, 90, 0));
        for (var i = 0; i < 2; i++)
        {
            Assert.True(Maths.Near(new(3, 0, 0), child.Position) && Maths.Near(new(3, 2, 1), child.WorldScale)
                && Maths.Near(-Vector3.UnitZ, child.Forward));
            child.SetParent(null, keepWorld: true);
        }
    }

    [Fact]
    public void Rectangles_follow_their_parent_and_keep_position_and_anchors_in_agreement()
    {
        var parent = new SceneObject("parent", rect: true).Rect;
        var child = new SceneObject("child", parent).Rect;
        (child.AnchorMin, child.AnchorMax, child.OffsetMin, child.OffsetMax) =
            (new(0, 1), new(1, 1), new(10, -50), new(-30, 0));
        _ = child.Position;

        parent.SizeDelta = new(200, 400);
        Assert.Equal(new Vector2(160, 50), child.Area.Size);
        Assert.Equal(new Vector3(-10, 175, 0), child.Position);

        child.LocalPosition = Vector3.Zero;
        Assert.Equal(new Vector2(0, -200), child.AnchoredPosition);

        var other = new SceneObject("other", rect: true).Rect;
        other.AnchoredPosition = new(5, 5);
        child.SetParent(other, keepWorld: true);
        Assert.Equal((Vector3.Zero, new Vector2(160, 50)), (child.Position, child.Area.Size));
    }

    [Fact]
    public void A_change_from_another_thread_is_reported()
    {
        var target = new SceneObject("a");
        var thread = new Thread(() => target.Active = false);
        thread.Start();
        thread.Join();

        ExpectLogged("outside the main thread");
    }

    class Holder : Component
    {
        public List<Row> rows = [];
        [Stored] int _stored;
        Node? _cached;
        int _count;

        public string Title { get; set; } = "";

        public UiEvent Clicked { get; } = new();

        public Node? Hidden => _cached;

        public int Kept => _stored;

        public int Counter => _count;

        public void Fill(Node inside, Node outside)
        {
            rows = [new Row { node = inside }, new Row { node = outside }];
            (_stored, _cached, _count, Title) = (5, inside, 7, "text");
        }
    }

    class Row
    {
        public Node node;
        public int[] values = [1];
    }
}
