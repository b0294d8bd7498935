/*
 * Checks whom the own avatar looks at and how the world camera follows it. The constructor
 * switches the own avatar to world mode, which the gaze and the camera need, and each test then
 * moves others about and lets time pass, because weights and distances change gradually.
 */
using Lumo.Character;

namespace Lumo.Client.Tests;

public class GazeTests : StageTest
{
    readonly LumoCharaCon _own;

    public GazeTests()
    {
        _own = PutOwn();
        _own.behaviorController!.WorldMode(true);
        Advance(0.3);
    }

    LookAtSolver Eyes => _own.Get<LookAtSolver>()!;

    [Fact]
    public void Who_is_most_straight_ahead_and_in_sight_is_looked_at()
    {
        // Both are equally far away, so only the angle decides, and 20 degrees wins over 50.
        var aside = Put(2, 50);
        var ahead = Put(3, 20);
        Advance(4);
        Assert.Equal(3, Looked());
        Assert.Equal(1, Eyes.Weight, 0.05f);

        // Behind a wall, then out of sight altogether.
        var wall = new SceneObject("Wall").Add<BoxCollider>();
        // Halfway to the avatar ahead and turned like it. At a distance of 1 a width of 0.5 covers
        // about 14 degrees to each side, so the one 30 degrees farther round stays in sight.
        wall.Node.Place(ahead.Node.Position / 2, ahead.Node.Rotation);
        wall.Size = new(0.5f, 4, 0.1f);
        Advance(4);
        Assert.Equal(2, Looked());
        // The weight falls off over 45 degrees and reaches zero at 80: 50 degrees give 30 / 45,
        // about 0.67, while 20 degrees gave the full 1.
        Assert.Equal((80 - 50) / 45f, Eyes.Weight, 0.1f);
        (aside.Node.Position, ahead.Node.Position) = (new(0, 0, 40), new(0, 0, 50));
        Advance(5);
        Assert.Equal(0, Eyes.Weight, 0.02f);

        // The solver only has a point as its target, so the avatar whose head is nearest to it
        // counts as the one looked at.
        long Looked() => new[] { aside, ahead }.MinBy(other =>
            Vector3.Distance(other.HeadTopPoint!.Position, Eyes.Target!.Position))!.UserId;
    }

    [Fact]
    public void The_own_avatar_leads_the_camera_and_leaves_nothing_behind()
    {
        // World mode is already on from the constructor. Asking twice must not leave a second set
        // of helper objects behind.
        _own.behaviorController!.WorldMode(true);
        var view = Director.CM_WorldCamHelper!.cmFreeLook;
        Assert.Equal((CameraDirector.CameraStatus.World, "My_WorldTargetGroup"), (Director._status, view.Follow!.Name));
        Assert.Equal(2.7f, Vector3.Distance(Lens.Node.Position, view.Follow.Position), 0.05f);
        // Far more than the camera allows, so the distance has to stop at its lower limit of 1.
        TouchManager.Instance.zoomCallback!(1000);
        Advance(2);
        Assert.Equal(1, Vector3.Distance(Lens.Node.Position, view.Follow.Position), 0.05f);

        _own.behaviorController.WorldMode(false);
        Frames(2);
        Assert.All((string[])["My_WorldTargetGroup", "My_LookAt", "My_EyeLevel"],
            name => Assert.False(SceneObject.Find(name)));
        Assert.False(view.Follow || Eyes.Enabled);

        // The helpers of others carry the user's id in their names and have to go when that user's
        // avatar is destroyed.
        var other = Put(2, 0);
        other.behaviorController!.NetLookAt(true);
        Assert.True(SceneObject.Find("2EyeLevel") && SceneObject.Find("2LookAt"));
        Avatars.DestroyPlayer(2);
        Frames(2);
        Assert.False(SceneObject.Find("2EyeLevel"));
    }

    /// <summary>Two metres away, so many degrees to the right of where the own avatar faces.</summary>
    static LumoCharaCon Put(long user, float degrees) =>
        TestAvatars.Put(user, position: Vector3.Transform(Vector3.UnitZ * 2, Maths.FromAngles(new(0, degrees, 0))));
}
