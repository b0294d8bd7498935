namespace Lumo.Engine.Tests.Physics;

public class AgentTests : PhysicsTest
{
    readonly NavAgent _agent = new SceneObject("Agent").Add<NavAgent>();

    /// <summary>Two yards, joined by a gate at x = 4, and a roof that nobody can reach.</summary>
    public AgentTests()
    {
        Box(new(0, -0.5f, 0), new(20, 1, 20), layer: Ground);
        Box(new(-3.5f, 1, 0), new(13, 2, 0.3f));
        Box(new(7.5f, 1, 0), new(5, 2, 0.3f));
        Box(new(-6, 2, -6), new(4, 4, 4));
        Box(new(-6, 4, -6), new(4, 0.2f, 4), layer: Ground);
        Frames();
        Finish(NavMesh.Build(_agent.Object.Scene!, Phys.Ground, obstacles: 1));
        Place(new(0, 0, -4));
    }

    [Theory]
    [InlineData("free", 0, 5, 0, 5)]
    [InlineData("beside a wall", 0, 0.25f, 0, 0.25f)]
    [InlineData("inside a wall", 0, 0.1f, 0, 0.5f)]
    [InlineData("off the ground", 0, 14, 0, 9.9f)]
    public void It_walks_round_walls_to_the_nearest_point_it_can_reach(
        string goal, float x, float z, float endX, float endZ)
    {
        _agent.Destination = new(x, 0, z);
        Until(() => !_agent.Pending);
        Assert.True(_agent.Remaining > 9);
        while (_agent.HasPath)
        {
            Frames();
            var place = _agent.Node.Position;
            if (Math.Abs(place.Z) < 0.3f && z > 1) Assert.InRange(place.X, 3.2f, 4.8f);
        }

        Assert.Equal((Vector3.Zero, 0), (_agent.Velocity, _agent.Remaining));
        Assert.True(Vector3.Distance(new(endX, 0, endZ), _agent.Node.Position) < 0.25f, $"{goal}: {_agent.Node.Position}");
    }

    [Fact]
    public void Out_of_reach_it_comes_as_near_as_it_can()
    {
        _agent.Destination = new(-6, 4.1f, -6);
        Until(() => !_agent.Pending && !_agent.HasPath);
        Assert.InRange(Vector3.Distance(_agent.Node.Position, new(-6, 0, -6)), 2, 3.2f);
        Assert.Equal(0, _agent.Node.Position.Y, 0.01f);
    }

    [Fact]
    public void Placed_stopped_or_slowed_on_its_way_it_does_as_it_is_told()
    {
        _agent.StoppingDistance = 0.5f;
        _agent.Destination = new(0, 0, 5);
        Until(() => _agent.Velocity != Vector3.Zero);
        Advance(0.5);
        _agent.Stopped = true;
        Frames();
        var place = _agent.Node.Position;
        Assert.Equal(Vector3.Zero, _agent.Velocity);
        Advance(0.2);
        Assert.Equal(place, _agent.Node.Position);

        (_agent.Stopped, Clock.Scale) = (false, 0);
        Frames(2);
        Assert.Equal((place, Vector3.Zero), (_agent.Node.Position, _agent.Velocity));
        Clock.Scale = 1;

        _agent.Speed = 1;
        _agent.Node.Position = new(5, 0, 6);
        Until(() => _agent.Velocity != Vector3.Zero);
        Advance(0.5);
        Assert.Equal(1, _agent.Velocity.Length(), 0.01f);
        Assert.Equal(-100, Maths.DeltaAngle(0, _agent.Node.Angles.Y), 5f);
        Until(() => !_agent.HasPath);
        Assert.Equal(0.5f, _agent.Node.Position.X, 0.05f);
    }

    [Fact]
    public void A_trigger_hears_of_a_walking_agent_in_every_step()
    {
        _agent.Add<CapsuleCollider>();
        var door = Box(new(4, 0, 0), new(2));
        door.Trigger = true;
        var listener = door.Add<Listener>();
        _agent.Destination = new(4, 0, 0);
        Until(() => !_agent.Pending && !_agent.HasPath);
        Assert.True(listener.Stays > 10);
    }

    /// <summary>An agent that is being enabled snaps to the mesh.</summary>
    void Place(Vector3 at)
    {
        _agent.Enabled = false;
        _agent.Node.Position = at;
        _agent.Enabled = true;
    }

    sealed class Listener : Component
    {
        public int Stays { get; private set; }

        protected override void OnTriggerStay(Collider other) => Stays++;
    }
}
