namespace Lumo.Engine.Tests.Physics;

public class MotorTests : PhysicsTest
{
    const float Radius = 0.25f, Speed = 4;

    readonly CharacterMotor _motor = new SceneObject("Motor").Add<CharacterMotor>();
    readonly Walker _walker;

    public MotorTests()
    {
        Box(new(0, -0.5f, 0), new(60, 1, 60), layer: Ground);
        _motor.SetCapsule(Radius, 1.7f, 0.85f);
        _motor.Driver = _walker = new Walker(_motor);
    }

    Vector3 Place => _motor.Node.Position;

    [Theory]
    [InlineData(0, 0, 0.2f)]
    [InlineData(20, 0, 0.01f)]
    [InlineData(-20, 0, 0.2f)]
    [InlineData(0, 25, 0.2f)]
    public void A_wall_is_slid_along_and_not_entered(float turn, float lean, float thickness)
    {
        var wall = Box(new(0, 1, 2), new(40, 4, thickness), new(lean, turn, 0));
        _walker.Wish = Vector3.Normalize(new(1, 0, 1)) * Speed;
        Advance(2);
        Assert.InRange(Place.X, 1.5f, 8);
        var across = Radius * MathF.Cos(float.DegreesToRadians(lean));
        Assert.InRange(GapTo(wall), across - 0.005f, across + 0.02f);
    }

    [Fact]
    public void Who_stands_where_a_door_shuts_gets_out_but_not_in_again()
    {
        Box(new(0, 1, 0), new(4, 2, 0.1f), layer: 14);
        _walker.Wish = new(0, 0, Speed);
        Advance(1);
        Assert.InRange(Place.Z, 1, 8);
        _walker.Wish = new(0, 0, -Speed);
        Advance(4);
        Assert.InRange(Place.Z, Radius, 1);
    }

    [Fact]
    public void In_a_sharp_corner_one_stands_still()
    {
        Box(new(0, 1, 3), new(20, 4, 1), new(0, 25, 0));
        Box(new(0, 1, 3), new(20, 4, 1), new(0, -35, 0));
        _walker.Wish = new(-0.7f, 0, Speed);
        Advance(3);
        var place = Place;
        for (var i = 0; i < 30; i++)
        {
            Frames();
            Assert.Equal(0, Vector3.Distance(place, Place), 1e-3f);
        }
    }

    [Theory]
    [InlineData("step of 0.3", 0.3f, true)]
    [InlineData("step of 0.45", 0, false)]
    [InlineData("slope of 45", 0.6f, true)]
    [InlineData("slope of 60", 0, false)]
    public void Steps_and_slopes_are_walked_up_to_a_limit(string what, float height, bool passes)
    {
        var size = float.Parse(what.Split(' ')[^1], System.Globalization.CultureInfo.InvariantCulture);
        if (what.StartsWith("step")) Box(new(0, size / 2, 7), new(10, size, 10));
        else Box(new(0, 0, 2), new(10, 0.02f, 4), new(-size, 0, 0));
        _walker.Wish = Vector3.UnitZ * Speed;
        Advance(0.75);
        Assert.Equal(passes, Place.Z > 2.1f);
        Assert.InRange(Place.Y, height - 0.01f, height + 0.5f);
        Assert.Equal(passes, _motor.Ground.Stable && Place.Y > 0.2f);
    }

    [Fact]
    public void The_picture_glides_over_stairs_while_the_feet_never_leave_them()
    {
        for (var i = 0; i < 12; i++) Box(new(0, 0.075f * (i + 1), 2 + 0.3f * i + 5), new(4, 0.15f * (i + 1), 10));
        Advance(0.1);
        var (highest, last) = (0f, 0f);
        foreach (var way in new[] { 1, -1 })
        {
            _walker.Wish = Vector3.UnitZ * (way * 3);
            for (var i = 0; i < 120; i++)
            {
                Frames();
                Assert.True(_motor.Ground.Stable);
                Assert.InRange(Math.Abs(Place.Y - last), 0, 0.05f);
                (last, highest) = (Place.Y, Math.Max(highest, Place.Y));
            }
        }

        Assert.Equal(1.8f, highest, 0.01f);
        Assert.Equal(0, last, 0.01f);
    }

    [Fact]
    public void Nobody_walks_in_below_the_edge_of_the_land()
    {
        var land = new SceneObject("Land").Add<MeshCollider>();
        land.Mesh = Shapes.Square;
        land.Land = true;
        land.Node.Place(new(-5, 3, 2), Maths.FromAngles(new(90, 0, 0)));
        land.Node.LocalScale = new(10);
        _walker.Wish = Vector3.UnitZ * Speed;
        Advance(1);
        Assert.Equal(2 - Radius, Place.Z, 0.02f);
        land.Land = false;
        Advance(1);
        Assert.True(Place.Z > 4);
    }

    [Fact]
    public void Whoever_places_the_node_is_followed_at_once()
    {
        _walker.Wish = Vector3.UnitZ * Speed;
        Advance(0.5);
        _motor.SetPosition(new(5, 0, 5), atOnce: true);
        Frames();
        Assert.InRange(Place.Z, 5, 5.1f);
        _motor.Node.Position = new(-5, 0, -5);
        Frames();
        Assert.InRange(Place.Z, -5, -4.9f);

        _motor.PathFinding = true;
        var (place, steps) = (Place, _walker.Steps);
        Advance(0.2);
        Assert.Equal((place, steps), (Place, _walker.Steps));
        (_motor.PathFinding, _motor.Enabled) = (false, false);
        Advance(0.2);
        Assert.Equal((place, steps), (Place, _walker.Steps));
        _motor.Enabled = true;
        Advance(0.2);
        Assert.True(_walker.Steps > steps && Place.Z > place.Z);
    }

    [Fact]
    public void A_fall_ends_on_the_ground_and_a_jump_leaves_it()
    {
        _motor.SetPosition(new(0, 30, 0), atOnce: true);
        _walker.Falls = true;
        Advance(1);
        Assert.False(_motor.Ground.Any);
        Assert.Equal(30 - 9.81f / 2, Place.Y, 0.3f);
        Advance(2);
        Assert.True(_motor.Ground.Stable);
        Assert.Equal(Vector3.Zero, _motor.Velocity);
        _motor.Unground(0.1f);
        _walker.Push = new(0, 5, 0);
        Advance(0.5);
        Assert.InRange(Place.Y, 1, 1.4f);
        Advance(0.7);
        Assert.Equal(0, Place.Y, 1e-4f);
    }

    [Fact]
    public void A_platform_carries_and_turns_who_stands_on_it()
    {
        var deck = Box(new(0, 0.1f, 0), new(4, 0.2f, 4));
        var platform = deck.Add<MovingPlatform>();
        var time = 0f;
        platform.Goal = dt => (new(time += dt, 0.1f + time, 0), Maths.FromAngles(new(0, 90 * time, 0)));
        _motor.SetPosition(new(0, 0.2f, 1), atOnce: true);
        Advance(1);
        Assert.True(Vector3.Distance(new(2, 1.2f, 0), Place) < 0.1f, $"{Place}");
        Assert.Equal(90, _motor.Node.Angles.Y, 4f);
    }

    [Fact]
    public void Nothing_is_allocated_by_walking()
    {
        Box(new(0, 1, 2), new(20, 4, 1), new(0, 25, 0));
        _walker.Wish = new(0.1f, 0, Speed);
        Assert.Equal(0, AllocatedOver(100));
    }

    /// <summary>From the axis of the person to the collider, at the height of the chest.</summary>
    float GapTo(Collider wall)
    {
        List<Collider> near = [];
        var radius = 0f;
        for (; radius < 1; radius += 0.002f)
        {
            // The lowest and the highest point count, since a wall may lean.
            Phys.Overlap(Place + Vector3.UnitY * 0.36f, radius, 1, near);
            if (near.Contains(wall)) break;
            Phys.Overlap(Place + Vector3.UnitY * 1.69f, radius, 1, near);
            if (near.Contains(wall)) break;
        }

        return radius;
    }

    sealed class Walker(CharacterMotor motor) : IMotorDriver
    {
        public Vector3 Wish { get; set; }

        public Vector3 Push { get; set; }

        public bool Falls { get; set; }

        public int Steps { get; private set; }

        public void BeforeCharacterUpdate(float dt) => Steps++;

        public void PostGroundingUpdate(float dt)
        {
        }

        public void UpdateRotation(ref Quaternion rotation, float dt)
        {
        }

        public void UpdateVelocity(ref Vector3 velocity, float dt)
        {
            if (!Falls) velocity = motor.AlongSurface(Wish, motor.Ground.Normal) * Wish.Length();
            else velocity += Push - Vector3.UnitY * (9.81f * dt);
            Push = default;
        }

        public void AfterCharacterUpdate(float dt)
        {
        }
    }
}
