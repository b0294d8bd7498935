/*
 * Walks the own avatar over a real map with keys and touches and checks where it ends up, how it
 * moves on the way and what the camera shows. The constructor loads the scene, waits for its
 * navigation mesh, then adds the avatar and the stick, and every test goes on from there. Start
 * puts avatar and camera at one place and heading, so that Key.W leads where the avatar looks.
 * Push holds a key and checks ground and smoothness in each frame, which makes it a test in
 * itself, and StandsOnBothFeet checks the pose at rest.
 */
using Lumo.AssetBundles;
using Lumo.Character;
using Lumo.Interaction;

namespace Lumo.Client.Tests;

/// <summary>The own avatar on the square above the harbour, with the stick and the camera of a shared world.</summary>
public class WalkingTests : StageTest
{
    static readonly Vector3 Square = new(0, 0.03f, -11), UpperStreet = new(0, 3.2f, -21);

    readonly LumoCharaCon _own;
    readonly SceneObject _stick;

    public WalkingTests()
    {
        var map = Finish(AssetManager.Instance.LoadAssetAsync<EngineObject>("map_plaza", AssetLoadMode.Silent)).asset;
        Assert.True(Finish(Stage.SetScene("map_plaza", map)));
        Frames(2);
        // The mesh is built from the scene, so it can be awaited only once that is set. Ways and
        // nearest points in the tests depend on it.
        Finish(NavMeshBuilderManager.instance!.Building);
        _own = PutOwn(TestAvatars.Starters[2]);
        LumoPhysics.Instance.UsePhysics = true;
        _own.behaviorController!.WorldMode(true);
        _own.movementController!.SyncMovement(true);
        // Both anchors go to one corner, so that the position below counts from there and does not
        // depend on the size of the screen.
        _stick = Show("UIParts/StickPad");
        (_stick.Rect.AnchorMin, _stick.Rect.AnchorMax) = (Vector2.Zero, Vector2.Zero);
        _stick.Rect.AnchoredPosition = new Vector2(200, 350);
        Start(Square, 0);
    }

    Vector3 Place => _own.Node.Position;

    CharacterMotor Motor => _own.movementController!.Motor;

    [Fact]
    public void Keys_lead_up_the_stairs_and_back_without_a_jerk_and_with_both_feet_on_the_ground()
    {
        Push(Key.S, 3);
        Picture("stairs up");
        Assert.True(Vector3.Distance(UpperStreet, Place) < 2, $"{Place}");
        // Long enough to leave the street and too short to reach the square, so the avatar comes
        // to rest on the steps, where its feet may find different heights.
        Push(Key.W, 1.6f);
        // StandsOnBothFeet demands a velocity of exactly zero, so the avatar needs time to run out
        // first.
        Advance(1.5);
        Picture("stairs rest");
        Assert.InRange(Place.Y, 1, 2.5f);
        StandsOnBothFeet();
    }

    [Fact]
    public void Other_stairs_lead_down_to_the_quay()
    {
        Start(new Vector3(-22, 0.03f, 13.5f), 0);
        Push(Key.W, 1.7f);
        Advance(1.5);
        Picture("quay stairs");
        Assert.InRange(Place.Y, -3.5f, -0.5f);
        StandsOnBothFeet();
        Push(Key.W, 1.8f);
        Advance(1.5);
        Picture("quay");
        Assert.Equal(-4.2f, Place.Y, 0.1f);
        StandsOnBothFeet();
    }

    [Fact]
    public void A_finger_turns_the_avatar_with_a_short_push_and_walks_it_with_a_long_one()
    {
        var middle = _stick.Rect.PointToWorld(default);
        // The finger comes down beside the middle on purpose, as a push counts from where the
        // touch began. Moving 30 to the right then gives a heading of 90. Counted from the middle
        // it would be (90, 40), a heading of about 66.
        var finger = new Vector2(middle.X + 60, middle.Y + 40);
        Input.Feed(TouchPhase.Began, finger);
        Frames();
        Input.Feed(TouchPhase.Moved, finger + new Vector2(30, 0));
        Advance(2);
        Picture("stick turns");
        // A push too short for walking still counts as steering, though the place stays the same.
        Assert.True(_own.movementController!.IsControlling);
        Assert.Equal(0, Vector3.Distance(Square, Place), 1e-4f);
        Assert.Equal(90, _own.Node.Angles.Y, 2f);

        Input.Feed(TouchPhase.Moved, finger + new Vector2(0, 200));
        Advance(1);
        Picture("stick walks");
        Assert.True(Place.Z > Square.Z + 2);
        Input.Feed(TouchPhase.Ended, finger);
        Advance(1.5);
        Assert.Equal((Vector3.Zero, false), (Motor.Velocity, _own.movementController.IsControlling));
        Picture("stick rests");
    }

    [Fact]
    public void A_finger_on_the_stick_goes_before_the_keys_which_go_on_when_it_lifts()
    {
        // The key stays down through the whole first part, so the finger has to override it and
        // later hand back to it.
        Input.Hold(Key.W, true);
        Advance(0.5);
        var finger = (Vector2)_stick.Rect.PointToWorld(default).AsVector2() + new Vector2(60, 40);
        Input.Feed(TouchPhase.Began, finger);
        Frames();
        Input.Feed(TouchPhase.Moved, finger + new Vector2(200, 0));
        Advance(0.5);
        var turned = Place;
        Advance(0.5);
        Assert.True(Place.X > turned.X + 1, $"{turned} {Place}");
        // The usual walking speed shows that the two inputs are not added up.
        Assert.Equal(4, Motor.Velocity.Length(), 0.1f);

        Input.Feed(TouchPhase.Ended, finger);
        // The finger is gone but the key is still held. After 0.6 s for the change, half a second
        // of walking has to bring more than a metre.
        Advance(0.6);
        turned = Place;
        Advance(0.5);
        Assert.True(Vector3.Distance(turned, Place) > 1, $"{turned} {Place}");
        Input.Hold(Key.W, false);
        Advance(1.5);
        Assert.Equal((Vector3.Zero, false), (Motor.Velocity, _own.movementController!.IsControlling));
    }

    [Fact]
    public void Along_a_wall_it_slides_and_against_it_it_stands()
    {
        // Heading 150 points partly along the wall, so X grows while Z is held at the wall. With
        // 180 below nothing is left to slide along.
        Start(new Vector3(8, 0.03f, -17.6f), 150);
        Push(Key.W, 1.5f);
        Picture("wall");
        Assert.InRange(Place.Z, -18.9f, -18.6f);
        Assert.True(Place.X > 9);

        Start(new Vector3(8, 0.03f, -17.6f), 180);
        Push(Key.W, 1);
        Assert.InRange(Place.Z, -18.9f, -18.6f);
        Assert.Equal(8, Place.X, 0.5f);
        // Push lets go of the key without running another frame, so these are still the values of
        // an avatar pressed against the wall: it neither moves nor walks on the spot.
        Assert.Equal(0, Motor.Velocity.Length(), 0.01f);
        Assert.InRange(_own.Get<Animator>()!.GetFloat("speed"), 0, 0.01f);
    }

    [Fact]
    public void A_way_leads_somebody_else_round_the_flowers_to_a_bench()
    {
        var other = TestAvatars.Put(77, TestAvatars.Outfit(TestAvatars.Starters[5]));
        var (walk, agent) = (other.movementController!, other.Get<NavAgent>()!);
        var bench = new Vector3(-12, 0.03f, 9.05f);
        walk.SetPosition(Square + Vector3.UnitX, true);
        walk.IsPathfind = agent.Enabled = true;
        agent.Destination = bench;
        // The way is worked out over some frames. Until then HasPath may be false, and the loop
        // below would end before the first step.
        Until(() => !agent.Pending);
        while (agent.HasPath)
        {
            walk.UpdateAnimatorVelocity(agent.Velocity.Length());
            Frames();
            // The height stays near that of the square, so the way leads round things and not over
            // them.
            Assert.InRange(other.Node.Position.Y, -0.01f, 0.4f);
        }

        (walk.IsPathfind, agent.Enabled) = (false, false);
        Advance(0.5);
        Start(bench + new Vector3(2.5f, 0, -2), 285);
        Picture("bench");
        Assert.Equal(0, Vector3.Distance(bench, other.Node.Position), 0.05f);
    }

    /// <summary>Between the upper end of the stairs and the railing.</summary>
    [Theory]
    [InlineData(3.7f)]
    [InlineData(-3.8f)]
    public void Ways_end_where_nobody_can_fall_from(float x)
    {
        Assert.True(NavMesh.Nearest(new Vector3(x, 3.2f, -19), 3, out var end));
        Assert.Equal(3.2f, end.Y, 0.05f);
        // Walks off in eight directions, each time from the same point. The check itself is in
        // Push, which fails as soon as there is no stable ground below.
        for (var heading = 0; heading < 360; heading += 45)
        {
            Start(end, heading);
            Push(Key.W, 0.4f);
        }
    }

    [Fact]
    public void A_roundabout_turns_who_rests_on_it_for_good()
    {
        var deck = new SceneObject("Deck") { Layer = 12 };
        deck.Add<BoxCollider>().Size = new(4, 0.2f, 4);
        // The deck is 0.2 high around a middle 0.1 above the square, so its top is where Start
        // puts the avatar. The captured angle grows by 30 degrees a second, and the avatar is
        // compared with it after about 3.5 s, near 105.
        var (middle, turned) = (Square + 0.1f * Vector3.UnitY, 0f);
        deck.Add<MovingPlatform>().Goal = dt => (middle, Maths.FromAngles(new(0, turned += 30 * dt, 0)));
        Start(Square + new Vector3(0, 0.2f, 1), 0);
        Advance(3);
        Assert.Equal(turned, _own.Node.Angles.Y, 3f);
        Assert.InRange(Vector3.Distance(Place, Square), 0.9f, 1.1f);
    }

    /// <summary>Only then can the picture of the scenery be kept.</summary>
    [Fact]
    public void The_camera_comes_to_rest_with_the_avatar()
    {
        Push(Key.W, 1);
        Advance(2);
        // Counts the frames in which the view differs at all from the one before. In three seconds
        // one frame in ten may do so.
        var moved = 0;
        for (var frame = 0; frame < 180; frame++)
        {
            var view = Lens.View;
            Frames();
            if (view != Lens.View) moved++;
        }

        Assert.InRange(moved, 0, 18);
    }

    [Fact]
    public void The_head_stays_in_the_picture_above_a_popup_also_before_a_wall()
    {
        var view = Director.CM_WorldCamHelper!;
        Start(new(16.7f, 0, 5), 297);
        view.ScreenYTween(900);
        Advance(2);
        // Proves that the wall really pushes the camera in. Otherwise the check of the head would
        // say nothing about walls.
        Assert.InRange(view.cmFreeLook.PulledIn, 1, 2);
        var crown = _own.Node.Position + _own.assetController!.characterBodyInfo.Height * Vector3.UnitY;
        Assert.InRange(Lens.ToViewport(crown).Y, 0.7f, 0.95f);
    }

    void Start(Vector3 place, float heading)
    {
        _own.movementController!.SetPositionAndRotation(place, new Vector3(0, heading, 0), true);
        Director.CM_WorldCamHelper!.SetCameraAngle(heading);
        // Leaves time to settle on the ground and for the camera to follow, since Push checks from
        // its first frame.
        Advance(0.5);
    }

    void StandsOnBothFeet()
    {
        Assert.Equal(Vector3.Zero, Motor.Velocity);
        foreach (var foot in (string[])["Joint_L_Heel", "Joint_R_Heel"])
        {
            var heel = _own.assetController!.bodyBoneMap[foot].Position;
            // The ray starts 0.3 m above the heel, so the ground is also found when the heel has
            // sunk in a little. Each foot is measured against its own ground, as on stairs the two
            // differ.
            Assert.True(Phys.Ray(heel + Vector3.UnitY * 0.3f, -Vector3.UnitY, 1, Phys.Ground, out var ground));
            Assert.InRange(heel.Y - ground.Point.Y, -0.01f, 0.06f);
        }
    }

    /// <summary>Holds a key. Whatever is shown meanwhile moves smoothly and touches the ground.</summary>
    void Push(Key key, float seconds)
    {
        Input.Hold(key, true);
        var before = Place;
        for (var i = 0; i < seconds * 60; i++)
        {
            Frames();
            Assert.True(Motor.Ground.Stable, $"{Place}");
            // Giving the old place the new height leaves only the level distance. At 4 m/s a frame
            // of 1/60 s covers 0.067 m, so 0.07 lets walking pass but no jump. Height has its own
            // limit of the same size.
            Assert.InRange(Vector3.Distance(before with { Y = Place.Y }, Place), 0, 0.07f);
            Assert.InRange(Math.Abs(Place.Y - before.Y), 0, 0.07f);
            before = Place;
        }

        Input.Hold(key, false);
    }
}
