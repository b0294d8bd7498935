namespace Lumo.Engine.Tests.Render;

public class CameraMathsTests() : StageTest(Output.None)
{
    [Theory]
    [InlineData(0, 0, 0, 0.5f, 0.5f, 5)]
    [InlineData(2, 1, 0, 1, 0.75f, 5)]
    [InlineData(2, 1, -10, 0, 0.25f, -5)]
    public void Viewport_places_are_mirrored_behind_the_camera(
        float x, float y, float z, float right, float up, float distance) =>
        Assert.InRange(
            Vector3.Distance(new Vector3(right, up, distance), Camera.ToViewport(new Vector3(x, y, z))), 0, 1e-4);

    [Fact]
    public void Screen_and_world_convert_both_ways_for_a_turned_and_scaled_camera()
    {
        Camera.Target = null;
        (Camera.Node.Angles, Camera.Node.LocalScale) = (new Vector3(20, 75, 10), new Vector3(3));
        var point = Camera.ToWorld(new Vector2(200, 2000), 7);
        Assert.InRange(Vector3.Distance(new Vector3(200, 2000, 7), Camera.ToScreen(point)), 0, 0.02);
        Assert.Equal(7, Vector3.Dot(point - Camera.Node.Position, Camera.Node.Forward), 3);
        var ray = Camera.ToRay(new Vector2(200, 2000));
        Assert.InRange(Vector3.Distance(Vector3.Normalize(point - ray.Origin), ray.Direction), 0, 1e-4);
    }

    [Theory]
    [InlineData(0, 0, true)]
    [InlineData(2.4f, 0, true)]
    [InlineData(3, 0, false)]
    [InlineData(0, -7, false)]
    [InlineData(0, 1100, false)]
    public void Sees_boxes_that_touch_the_view(float x, float z, bool seen) =>
        Assert.Equal(seen, Camera.Sees(new Bounds(new Vector3(x, 0, z), Vector3.One)));

    [Fact]
    public void Written_matrices_hold_until_they_are_reset()
    {
        Camera.Projection *= Matrix4x4.CreateScale(-1, 1, 1);
        Assert.Equal(0, Camera.ToViewport(new Vector3(2, 0, 0)).X, 3);
        Camera.ResetMatrices();
        Assert.Equal(1, Camera.ToViewport(new Vector3(2, 0, 0)).X, 3);
    }

    [Fact]
    public void A_crowd_gets_its_levels_by_rank_and_the_unseen_are_far()
    {
        var crowd = Enumerable.Range(0, 14).Select(i => new SceneObject("Person").Add<CullGroup>()).ToList();
        for (var i = 0; i < crowd.Count; i++) crowd[i].Node.Position = new Vector3(0, -1, i * 0.4f);
        crowd[0].Node.Position = new Vector3(0, 0, -9);
        Frames(2);
        Assert.Equal([2, 0, 0, 0, 1, 1, 1, 1, 1, 1, 1, 2, 2, 2], crowd.Select(person => person.Level));
        Assert.Equal([crowd[0]], crowd.Where(person => !person.Seen));

        // Alone, a distant figure is coarse until the lens brings it near.
        crowd.Skip(1).ToList().ForEach(person => EngineObject.DestroyNow(person.Object));
        crowd[0].Node.Position = new Vector3(0, -1, 50);
        Frames();
        Assert.Equal((true, 2), (crowd[0].Seen, crowd[0].Level));
        Camera.Fov = 5;
        Frames();
        Assert.Equal(0, crowd[0].Level);

        // Who walks through a camera is left out as a whole.
        (Camera.Fov, Camera.FigureReach) = (60, 0.7f);
        crowd[0].Node.Position = Camera.Node.Position + new Vector3(0, -1, 0.6f);
        Frames();
        Assert.False(crowd[0].Seen);
        crowd[0].Node.Position += new Vector3(0, 0, 0.2f);
        Frames();
        Assert.True(crowd[0].Seen);
    }
}
