namespace Lumo.Engine.Tests.Physics;

public class ColliderTests : EngineTest
{
    const uint Everything = uint.MaxValue;

    static readonly Vector3 Down = new(0, -3, 0);

    [Theory]
    [InlineData("box", 1)]
    [InlineData("sphere", 1)]
    [InlineData("capsule", 2)]
    [InlineData("mesh", 0)]
    public void Rays_and_spheres_find_a_shape_where_it_is_now(string kind, float top)
    {
        var collider = Make(kind);
        Assert.True(Phys.Ray(new Vector3(0, 9, 0), Down, 10, Everything, out _));
        collider.Node.Place(new Vector3(300, 5, -200), Maths.FromAngles(new Vector3(0, 30, 0)));
        collider.Node.LocalScale = new Vector3(2);

        var surface = new Vector3(300, 5 + top, -200);
        Assert.True(Phys.Ray(surface - Down, Down, float.PositiveInfinity, Everything, out var hit));
        Assert.Equal(3, hit.Distance, 0.002f);
        Assert.True(Maths.Angle(Vector3.UnitY, hit.Normal) < 1, $"{hit.Normal}");
        Assert.False(Phys.Ray(surface - Down, Down, 2.9f, Everything, out _));
        Assert.False(Phys.Ray(surface - Down, -Down, 10, Everything, out _));
        Assert.False(Phys.Ray(surface - Vector3.UnitY * 0.1f, Down, 10, Everything, out _));

        List<Collider> touched = [];
        Assert.Equal(1, Phys.Overlap(surface - Down, 3.05f, Everything, touched));
        Assert.Equal(0, Phys.Overlap(surface - Down, 2.95f, Everything, touched));
        Assert.Equal(0, AllocatedOver(5, () =>
        {
            Phys.Ray(surface - Down, Down, 10, Everything, out _);
            Phys.Overlap(surface, 1, Everything, touched);
        }));
    }

    [Fact]
    public void No_ray_slips_through_the_edges_and_corners_of_a_mesh()
    {
        Make("mesh");
        for (var x = -3.5f; x < 4; x += 0.5f)
        {
            for (var z = -3.5f; z < 4; z += 0.5f)
                Assert.True(Phys.Ray(new Vector3(x, 2, z), Down, 5, Everything, out _));
        }
    }

    [Fact]
    public void The_nearest_hits_come_first_and_layers_and_triggers_are_respected()
    {
        foreach (var (y, layer) in new[] { (2, 0), (8, 2), (4, 12), (0, 0), (6, 0) })
        {
            var box = Make("box");
            (box.Node.Position, box.Object.Layer, box.Trigger) = (new Vector3(0, y, 0), layer, y == 6);
        }

        Assert.Equal([4, 2], Heights(Everything, triggers: false));
        Assert.Equal([6, 4], Heights(Everything, triggers: true));
        Assert.Equal([4], Heights(Phys.Ground, triggers: true));

        static float[] Heights(uint layers, bool triggers)
        {
            var hits = new RayHit[2];
            var count = Phys.Rays(new Vector3(0, 10, 0), Down, 20, layers, hits, triggers);
            return [.. hits[..count].Select(hit => hit.Collider.Node.Position.Y)];
        }
    }

    [Theory]
    [InlineData("moved")]
    [InlineData("disabled")]
    [InlineData("destroyed")]
    public void Both_sides_hear_of_entering_staying_and_leaving(string how)
    {
        var (door, walker) = (Make("box"), Make("capsule"));
        Make("mesh");
        (door.Trigger, walker.Node.Position) = (true, new Vector3(3, 0, 0));
        var (doorHeard, walkerHeard) = (door.Add<Listener>().Heard, walker.Add<Listener>().Heard);
        Step();
        walker.Node.Position = new Vector3(0.9f, 0, 0);
        Step();
        Step();
        if (how == "moved") walker.Node.Position = new Vector3(0.9f, 0, 0.9f);
        else if (how == "disabled") walker.Enabled = false;
        else EngineObject.DestroyNow(walker);
        Step();
        Step();
        Assert.Equal(["enter capsule", "stay capsule", "exit capsule"], doorHeard);
        Assert.Equal(["enter box", "stay box", "exit box"], walkerHeard);

        static void Step() => Loop.Step(Clock.StepLength);
    }

    static Collider Make(string kind)
    {
        var o = new SceneObject(kind);
        if (kind == "box") return o.Add<BoxCollider>();
        if (kind == "sphere") return o.Add<SphereCollider>();
        if (kind == "capsule") return o.Add<CapsuleCollider>();
        var flat = Matrix4x4.CreateRotationX(MathF.PI / 2);
        var floor = o.Add<MeshCollider>();
        floor.Mesh = Mesh.Combine([.. Enumerable.Range(0, 64)
            .Select(i => (Shapes.Square, flat * Matrix4x4.CreateTranslation(i % 8 - 4, 0, i / 8 - 4)))]);
        return floor;
    }

    sealed class Listener : Component
    {
        public List<string> Heard { get; } = [];

        protected override void OnTriggerEnter(Collider other) => Heard.Add($"enter {other.Name}");

        protected override void OnTriggerStay(Collider other) => Heard.Add($"stay {other.Name}");

        protected override void OnTriggerExit(Collider other) => Heard.Add($"exit {other.Name}");
    }
}
