/*
 * Drives the own avatar by stick, keys and direct calls, then checks where it ends up and which
 * messages reached the test server. The constructor joins a world, lays a floor and turns physics
 * on before it puts the avatar there, so every test starts from rest on solid ground. Tests about
 * reports wrap their actions in Moves, which does a round trip before and after so that only
 * messages caused by the action are counted. Tests about somebody else feed
 * ControlNetworkCharacter with poses and look only at the resulting place and heading.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Com.Orvin.Protobuf.World.Action;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.Character;
using Lumo.Interaction;

namespace Lumo.Client.Tests;

/// <summary>The own avatar in a shared world, and what the server hears of it.</summary>
public class MovementTests : WorldConnectionTest
{
    readonly LumoCharaCon _own;
    readonly CharacterMovementController _walk;
    readonly JoyStick _stick;

    public MovementTests()
    {
        Join();
        WorldManager.Instance.Arrive(new() { mapId = 3 });
        TestRoom.Be(RoomMode.world);
        DataManager.Instance.userInfo = new() { id = UserId };
        // The slab is 1 high and centred at -0.5, so its top lies at height 0, where the jump test
        // expects to land.
        var ground = new SceneObject("Ground") { Layer = 12 }.Add<BoxCollider>();
        (ground.Center, ground.Size) = (new(0, -0.5f, 0), new(200, 1, 200));
        LumoPhysics.Instance.UsePhysics = true;
        _own = TestAvatars.Put(UserId);
        _walk = _own.movementController!;
        _stick = Show("UIParts/StickPad").Get<JoyStick>()!;
        // Lets the avatar settle on the slab before a test measures anything.
        Advance(0.2);
    }

    [Fact]
    public void The_server_hears_of_every_push_and_of_coming_to_rest_and_then_no_more()
    {
        _walk.SyncMovement(true);

        // As a screen does that covers the stage.
        _own.Object.Active = false;
        _own.Object.Active = true;
        // Reporting is on, but an avatar at rest sends nothing, not even after it was switched off
        // and on again.
        Assert.Equal("", Moves(() => Advance(1)));

        var finger = new PointerEvent { PressPosition = new(50, 50), Position = new(50, 50) };
        // The finger is still where it was pressed, so there is no push yet: the stick reports a
        // start and then standing.
        Assert.Equal("Start Standing", Moves(() =>
        {
            _stick.PanelOnPointerDown(finger);
            Advance(0.5);
        }));
        Assert.Equal("Moving", Moves(() =>
        {
            // 150 above the press position, which is a push straight ahead.
            finger.Position = new(50, 200);
            _stick.PanelOnDrag(finger);
            Advance(0.5);
        }));
        // Lifting sends an end first and standing after it. The two seconds leave time for the
        // avatar to come to rest.
        Assert.Equal("End Standing", Moves(() =>
        {
            _stick.PanelOnPointerUp(finger);
            Advance(2);
        }));
        Assert.Equal("", Moves(() => Advance(2)));

        // Four seconds after the finger lifted no pose has gone out. Nine more bring exactly one,
        // so the wait before the away pose lies between about 4 and 13 seconds, and it is not
        // repeated.
        Assert.Empty(Heard(LumoMsgType.PlayerPoseReq));
        Advance(9);
        RoundTrip();
        var pose = PlayerPoseReq.Parser.ParseFrom(Assert.Single(Heard(LumoMsgType.PlayerPoseReq)).Payload);
        Assert.Equal(PoseType.Afk, Assert.Single(pose.PostList).PoseType);
        Assert.True(_own.Get<Animator>()!.IsIn("AwayPose"));
    }

    [Fact]
    public void A_leader_reports_the_whole_line_and_who_is_led_cannot_walk()
    {
        var lines = StatefulMultiManager.Instance;
        lines.CreateWorldTeam(7, UserId, new());
        lines.JoinWorldTeam(7, UserId + 1);
        _walk.IsControlling = true;
        _walk.SyncMovement(true);
        // A leader sends no MoveReq of their own. The line is reported by StateSyncActionReq
        // instead.
        Assert.Equal("", Moves(() => Advance(0.45)));
        var sent = Heard(LumoMsgType.StateSyncActionReq);
        Assert.All(sent, one => Assert.Equal(MoveStatus.Moving,
            StateSyncActionReq.Parser.ParseFrom(one.Payload).MoveStatus));
        // Five reports in 0.45 seconds fit one at once and one every 0.1 seconds after it: 0, 0.1,
        // 0.2, 0.3 and 0.4.
        Assert.Equal((5, 5.335f), (sent.Length, _walk.maxStableMoveSpeed));

        // The same two users again with the parts exchanged: now the other one leads and the own
        // avatar is led.
        lines.ClearWorldTeams();
        lines.CreateWorldTeam(8, UserId + 1, new());
        lines.JoinWorldTeam(8, UserId);
        _walk.SetInputs(Vector2.UnitY);
        Advance(1);
        RoundTrip();
        // Heard goes on counting from the start of the test, so a count that is still 5 means
        // nothing was sent since. Z stays 0 although an input straight ahead was set.
        Assert.Equal((4, 5, 0),
            (_walk.maxStableMoveSpeed, Heard(LumoMsgType.StateSyncActionReq).Length, _own.Node.Position.Z));
    }

    [Fact]
    public void The_stick_belongs_to_one_finger_until_that_lifts_or_something_else_takes_the_avatar()
    {
        PointerEvent first = new() { Id = 1 }, second = new() { Id = 2, Position = new(0, -100) };
        // Only the vertical share of a push counts now, so the drag to (100, 100) must leave X at
        // 0.
        _stick.activatedAxis = JoyStick.Direction.Vertical;
        _stick.PanelOnPointerDown(first);
        first.Position = new(100, 100);
        _stick.PanelOnDrag(first);
        // The second finger pulls the opposite way. Neither its drag nor its lifting may touch
        // what the first one holds.
        _stick.PanelOnPointerDown(second);
        _stick.PanelOnDrag(second);
        _stick.PanelOnPointerUp(second);
        Advance(1);
        Assert.True(_stick.IsDraging && Math.Abs(_own.Node.Position.Z) > 1, $"{_own.Node.Position}");
        Assert.Equal(0, _own.Node.Position.X, 0.01f);

        // StopCurrent acts on whichever stick is stored here, so it has to be set first.
        JoyStick.CurrentJoyStick = _stick;
        JoyStick.StopCurrent();
        Assert.False(_stick.IsDraging || _walk.IsControlling);
        // The first finger never lifted, yet its further drags must not start the avatar again
        // after the stop.
        _stick.PanelOnDrag(first);
        Advance(1.5);
        Assert.Equal(0, _walk.Motor.Velocity.Length());
    }

    [Fact]
    public void Keys_walk_nobody_away_from_a_question()
    {
        UIDialogManager.Instance.ShowDialogMessageBox("", "Stay?", "Yes", null);
        // The key goes down while the question is open and is held throughout, so closing the
        // dialog alone has to set the avatar walking.
        Input.Hold(Key.W, true);
        Advance(1);
        Assert.Equal(0, _own.Node.Position.Z, 0.01f);
        UIDialogManager.Instance.CloseDialog();
        Advance(1);
        Assert.True(Math.Abs(_own.Node.Position.Z) > 1);
    }

    /// <summary>A key that is still held then walks off. What a finger does in the cabin counts for nothing.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Nobody_walks_in_a_cable_car_and_who_holds_a_key_walks_off_at_its_end(bool byKey)
    {
        var (cars, finger) = (InteractionLimiter.Instance, new PointerEvent { Position = new(0, 100) });
        cars.Register(InteractiveObjectType.cable, _own.interactionController!);
        if (byKey) Input.Hold(Key.W, true);
        else _stick.PanelOnPointerDown(finger);
        // In the case with the key no finger was put down before, so the stick gets a drag from a
        // finger that it does not hold.
        _stick.PanelOnDrag(finger);
        Advance(1);
        Assert.Equal(0, _own.Node.Position.Z, 0.01f);
        cars.Cancellation(InteractiveObjectType.cable, _own.interactionController!);
        Advance(1);
        // Both cases share one check: with a key the avatar must have gone more than 1, with a
        // finger it must not.
        Assert.Equal(byKey, Math.Abs(_own.Node.Position.Z) > 1);
    }

    [Fact]
    public void The_plain_stick_adds_up_what_it_is_pushed_between_its_reports()
    {
        List<(bool Held, float X, float Y)> told = [];
        var pad = Show("UIParts/StickPad");
        var plain = pad.Add<LumoJoyStick>();
        (plain.background, plain.center) = (pad.Rect, (RectNode)pad.Node.Find("rest")!);
        plain.Init((held, x, y) => told.Add((held, x, y)));
        // To the right of the pad and level with it, so every report must have X above 0 and Y
        // exactly 0.
        var finger = new PointerEvent { Position = new(pad.Node.Position.X + 200, pad.Node.Position.Y) };
        plain.OnPointerDown(finger);
        Advance(0.2);
        plain.OnPointerUp(finger);
        Assert.InRange(told.Count, 4, 6);
        Assert.True(told.TrueForAll(report => report.X > 0 && report.Y == 0));
        // Distinct keeps the order of first appearance. Skipping one and finding only false means
        // that the first report was held and a later one was not.
        Assert.Equal([false], told.Select(report => report.Held).Distinct().Skip(1));
        Assert.Equal((new Vector2(2, 1), Vector2.Zero),
            (LumoJoyStick.CalculateOffset(4, 2, 2), LumoJoyStick.CalculateOffset(0, 0, 2)));
    }

    /// <summary>
    /// After 0.2 seconds an avatar 3 away is still on its way for Moving and End, while one 5 away
    /// is already there. ForwardOnly puts it there at once even from 3.
    /// </summary>
    [Theory]
    [InlineData(3, MoveStatus.Moving, 0.3f, 2)]
    [InlineData(5, MoveStatus.Moving, 5, 5)]
    [InlineData(3, MoveStatus.ForwardOnly, 3, 3)]
    [InlineData(3, MoveStatus.End, 0.3f, 2)]
    public void Somebody_else_is_chased_when_near_and_put_there_when_far(
        float distance, MoveStatus status, float least, float most)
    {
        var walk = TestAvatars.Put(77).movementController!;
        var pose = new NetworkCharacterData { Position = new(0, 0, distance), Angle = new(0, 90, 0) };
        walk.ControlNetworkCharacter(pose with { MoveStatus = status });
        Advance(0.2);
        Assert.InRange(walk.Node.Position.Z, least, most);
        Advance(4);
        Assert.Equal(distance, walk.Node.Position.Z, 0.02f);
        // A Moving avatar faces the way it walks, here straight along Z and so 0, whatever angle
        // the pose names. The other states take over the 90 of the pose.
        Assert.Equal(status == MoveStatus.Moving ? 0 : 90, walk.Node.Angles.Y, 1f);
    }

    [Fact]
    public void Somebody_else_who_misses_the_ground_is_put_back_where_their_user_stands()
    {
        var walk = TestAvatars.Put(77).movementController!;
        // The boat lies 2 below the top of the slab, which is only 1 thick, so nothing holds up an
        // avatar that is put there.
        var (boat, pier) = (new Vector3(0, -2, 0), new Vector3(1, 0, 0));
        walk.ControlNetworkCharacter(new() { Position = boat, MoveStatus = MoveStatus.ForwardOnly });
        walk.ControlNetworkCharacter(new() { Position = pier, MoveStatus = MoveStatus.Standing });
        Advance(3);
        Assert.InRange(Vector3.Distance(pier, walk.Node.Position), 0, 0.1f);
    }

    /// <summary>Physics rest while a scene is swapped, and friends may come back just then.</summary>
    [Fact]
    public void Somebody_else_stays_where_they_were_put_without_physics()
    {
        var walk = TestAvatars.Put(77).movementController!;
        walk.UsePhysics = false;
        // The pose arrives while physics are off. Place and heading must both outlast physics
        // coming back.
        walk.ControlNetworkCharacter(new() { Position = new(1, 0, 1), Angle = new(0, 90, 0), MoveStatus = MoveStatus.Standing });
        walk.UsePhysics = true;
        Advance(3);
        Assert.InRange(Vector3.Distance(new(1, 0, 1), walk.Node.Position), 0, 0.1f);
        Assert.Equal(90, walk.Node.Angles.Y, 1f);
    }

    [Fact]
    public void A_jump_leaves_the_ground_and_without_physics_nobody_falls()
    {
        _walk.Jump();
        Advance(0.4);
        Assert.InRange(_own.Node.Position.Y, 1, 1.4f);
        // Switched off in mid-air, where the avatar would otherwise fall during the next half
        // second.
        _walk.UsePhysics = false;
        var place = _own.Node.Position;
        Advance(0.5);
        Assert.Equal(place, _own.Node.Position);
        // Start and End carry no movement, so the whole way comes from the single Moving call: one
        // simpleMoveSpeed.X along X. Its second vector leaves the position alone.
        _walk.AsyncSimpleMove(new(default, default, MoveStatus.Start));
        _walk.AsyncSimpleMove(new(Vector3.UnitX, Vector3.UnitY, MoveStatus.Moving));
        _walk.AsyncSimpleMove(new(default, default, MoveStatus.End));
        Assert.Equal(place + Vector3.UnitX * _walk.simpleMoveSpeed.X, _own.Node.Position);
        _walk.UsePhysics = true;
        Advance(1);
        Assert.Equal(0, _own.Node.Position.Y, 0.001f);
    }

    /// <summary>It is told once, and a film changes nothing for who looks on.</summary>
    [Fact]
    public void The_server_hears_when_the_face_begins_to_move_and_when_it_rests()
    {
        var shoot = ProduceStatusController.Instance;
        // Off first, which must send nothing, so that turning it on is a change.
        shoot.UseFaceCatch = false;
        shoot.UseFaceCatch = true;
        shoot.SetFaceCatchModel(FaceCatchState.produce);
        // A chained assignment runs the setter twice, yet only one end may be sent.
        shoot.UseFaceCatch = shoot.UseFaceCatch = false;
        RoundTrip();
        Assert.Equal(
            [FaceCaptureStatus.FaceCaptureStart, FaceCaptureStatus.FaceCaptureEnd],
            Heard(LumoMsgType.FaceCaptureReq)
                .Select(sent => FaceCaptureReq.Parser.ParseFrom(sent.Payload).FaceCaptureStatus));
    }

    /// <summary>The move states that the server hears of meanwhile, repeated ones once.</summary>
    string Moves(Action during)
    {
        // Lets earlier messages arrive before they are counted, or they would be taken for results
        // of the action.
        RoundTrip();
        var before = Heard(LumoMsgType.MoveReq).Length;
        during();
        RoundTrip();
        var moves = Heard(LumoMsgType.MoveReq)[before..].Select(sent => MoveReq.Parser.ParseFrom(sent.Payload));
        List<MoveStatus> told = [];
        foreach (var move in moves)
        {
            // Only neighbours that are equal merge: Start, Standing, Standing gives "Start
            // Standing", while Standing, Moving, Standing keeps all three.
            if (told.Count == 0 || told[^1] != move.MoveStatus) told.Add(move.MoveStatus);
        }

        return string.Join(' ', told);
    }
}
