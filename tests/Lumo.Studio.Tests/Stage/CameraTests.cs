using Lumo.App.Command;
using Lumo.App.Data;
using static Lumo.CameraDirector;

namespace Lumo.Client.Tests;

public class CameraTests : StageTest
{
    static TouchManager Fingers => TouchManager.Instance;

    static string[] ActiveViews =>
        [.. Enum.GetValues<CameraStatus>().Select(Director.GetCineCamera).Where(view => view!.Running)
            .Select(view => view!.Name)];

    [Fact]
    public void The_last_request_waits_for_the_avatar_and_comes_as_a_cut()
    {
        Director.SetCameraStatus(CameraStatus.Body, 5);
        Director.SetCameraStatus(CameraStatus.Face, 5);
        Frames(3);
        Assert.Equal(CameraStatus.Default, Director._status);

        PutOwn();
        Assert.Equal(["Face"], ActiveViews);
        Assert.False(Controller.coutroBrain.Blending);
    }

    [Fact]
    public void Only_the_way_home_from_the_world_is_always_a_cut()
    {
        PutOwn();
        foreach (var (view, blends) in
            new[] { (CameraStatus.Main, true), (CameraStatus.World, true), (CameraStatus.Main, false) })
        {
            Director.SetCameraStatus(view, 0.3f);
            Frames();
            Assert.Equal(blends, Controller.coutroBrain.Blending);
            Assert.Equal([$"{view}"], ActiveViews);
        }
    }

    [Fact]
    public void There_and_back_while_the_camera_rests_ends_on_the_last_view()
    {
        PutOwn();
        CutTo(CameraStatus.Main);
        Lens.Object.Active = false;
        CutTo(CameraStatus.Face);
        CutTo(CameraStatus.Main);
        Lens.Object.Active = true;
        Frames(2);
        Assert.Equal(["Main"], ActiveViews);
    }

    [Theory]
    [InlineData("-to\t0", CameraStatus.World, CameraStatus.FirstPerson)]
    [InlineData("-to\t0", CameraStatus.WorldProduce, CameraStatus.WorldProduce)]
    [InlineData("-back", CameraStatus.FirstPerson, CameraStatus.World)]
    [InlineData("-back", CameraStatus.WorldProduce, CameraStatus.WorldProduce)]
    public void Who_has_begun_to_shoot_keeps_that_view_when_a_look_around_begins_or_ends(
        string change, CameraStatus before, CameraStatus after)
    {
        PutOwn();
        CommandManager.Instance.Init();
        CutTo(before);
        Finish(CommandManager.Instance.CommandParser("camera\t" + change));
        Assert.Equal(after, Director._status);
    }

    [Fact]
    public void Every_figure_is_framed_alike_whatever_view_came_before()
    {
        foreach (var outfit in (string[])[TestAvatars.Starters[0], TestAvatars.Starters[5]])
        {
            var avatar = PutOwn(outfit);
            Assert.Equal([avatar.Node, Director.TempHeadTarget.Node],
                Director.CineTargetGroup.Members.Select(member => member.Node));
            CutTo(CameraStatus.Produce);
            Fingers.revolutionCallback!(new(0, -300));
            Frames(2);

            CutTo(CameraStatus.Main);
            Assert.InRange(Lens.ToViewport(Vector3.Zero).Y, 0.2f, 0.27f);
            Assert.InRange(Lens.ToViewport(avatar.HeadTopPoint!.Position).Y, 0.75f, 0.82f);
            Avatars.DestroyPlayer(avatar.UserId);
            Frames(2);
        }
    }

    [Fact]
    public void Every_view_from_the_front_shows_the_face()
    {
        var avatar = PutOwn(TestAvatars.Starters[2]);
        Stage.ChangeDefaultLightRole();
        for (var view = CameraStatus.Main; view <= CameraStatus.Produce; view++)
        {
            CutTo(view);
            Picture($"view-{view}");
            var top = Lens.ToViewport(avatar.HeadTopPoint!.Position);

            // The editors have a menu at the right.
            var inEditor = view is CameraStatus.Role or CameraStatus.Face or CameraStatus.Body or CameraStatus.Height;
            Assert.Equal(inEditor ? 0.37f : 0.5f, top.X, 0.05f);
            // There is room to grow where growth is seen.
            Assert.InRange(top.Y, view == CameraStatus.Height ? 0.55f : 0.7f, 0.92f);
        }
    }

    [Fact]
    public void What_is_chosen_stays_in_the_picture_at_every_zoom()
    {
        var avatar = PutOwn();
        CutTo(CameraStatus.Feet);
        foreach (var amount in new[] { 0, 50, 1000, -1000 })
        {
            Pinch(amount);
            Assert.InRange(Lens.ToViewport(avatar.Node.Position).Y, 0.1f, 0.3f);
        }
    }

    [Fact]
    public void A_drag_turns_the_avatar_at_home_and_the_camera_while_shooting()
    {
        var avatar = PutOwn();
        CutTo(CameraStatus.Main);
        Play("drag 400 1200 by 200 0");
        var turned = avatar.Node.Forward;
        Assert.True(Lens.ToViewport(turned).X > 0.6f);
        Assert.Equal(0, Lens.Node.Position.X, 0.01f);

        CutTo(CameraStatus.Produce);
        Assert.True(Vector3.Dot(Lens.Node.Forward, turned) < -0.95f);
        var heading = Lens.Node.Angles.Y;
        Play("drag 400 1200 by 200 0");
        Assert.Equal(turned, avatar.Node.Forward);
        Assert.InRange(Lens.Node.Angles.Y - heading, 20, 60);
    }

    [Theory]
    [InlineData(CameraStatus.World)]
    [InlineData(CameraStatus.FirstPerson)]
    [InlineData(CameraStatus.Produce)]
    public void A_drag_turns_the_camera_as_far_however_long_the_frames_take(CameraStatus view)
    {
        PutOwn().behaviorController!.WorldMode(true);
        CutTo(view);
        var turned = TurnWithFramesOf(1 / 60f);
        Assert.NotEqual(0, turned, 1);
        Assert.Equal(turned, TurnWithFramesOf(0.1f), 0.1f);

        static float TurnWithFramesOf(float seconds)
        {
            var (before, finger) = (Lens.Node.Angles.Y, new Vector2(400, 1300));
            Feed(TouchPhase.Began);
            for (var i = 0; i < 5; i++)
            {
                finger.X += 20;
                Feed(TouchPhase.Moved);
            }

            Feed(TouchPhase.Ended);
            return Maths.DeltaAngle(before, Lens.Node.Angles.Y);

            void Feed(TouchPhase phase)
            {
                Input.Feed(phase, finger);
                Loop.Step(seconds);
            }
        }
    }

    [Fact]
    public void The_shooting_camera_zooms_within_its_limits_resumes_and_starts_over()
    {
        PutOwn();
        CutTo(CameraStatus.Produce);
        var (orbit, entry) = ((OrbitCamera)Director.GetCineCamera(CameraStatus.Produce)!, Lens.Node.Position);
        var top = orbit.Orbits[0];
        Pinch(1000);
        Assert.Equal(top, orbit.Orbits[0]);
        Assert.InRange(Lens.Node.Position.Z, 1.2f, 1.8f);
        Pinch(-1000);
        Assert.Equal(1.5f * top.Radius, orbit.Orbits[0].Radius, 0.001f);

        var far = Lens.Node.Position;
        CutTo(CameraStatus.Main);
        CutTo(CameraStatus.Produce, keepPosition: true);
        Assert.True(Vector3.Distance(far, Lens.Node.Position) < 0.05f);

        Director.SetCameraStatus(CameraStatus.Produce, 0);
        Advance(0.6);
        Assert.True(Vector3.Distance(entry, Lens.Node.Position) < 0.05f);
    }

    [Fact]
    public void The_shooting_camera_stays_above_the_floor_and_leaves_it_at_once()
    {
        PutOwn();
        CutTo(CameraStatus.Produce);
        var lowest = Director.GetCineCamera(CameraStatus.Produce)!.Lowest;
        for (var i = 0; i < 120; i++)
        {
            Fingers.revolutionCallback!(new(0, 30));
            Frames();
        }

        Assert.Equal(lowest, Lens.Node.Position.Y, 0.01f);
        for (var i = 0; i < 3; i++) Fingers.moveCallback!(new(0, 300));
        Frames(2);
        Assert.Equal(lowest, Lens.Node.Position.Y, 0.01f);
        Fingers.moveCallback!(new(0, -300));
        Frames(2);
        Assert.InRange(Lens.Node.Position.Y, lowest + 0.2f, 2);
    }

    [Fact]
    public void Shooting_in_a_world_begins_above_a_bush_near_the_camera()
    {
        var own = PutOwn();
        TestRoom.Be(RoomMode.world);
        CutTo(CameraStatus.WorldProduce);
        var (level, way) = (Lens.Node.Position.Y, Lens.Node.Position - own.Node.Position);
        CutTo(CameraStatus.Free);

        var bush = new SceneObject("Bush").Add<BoxCollider>();
        bush.Size = new(1.2f, 0.8f, 0.8f);
        bush.Center = own.Node.Position + 0.7f * way with { Y = 0 } + 0.4f * Vector3.UnitY;
        CutTo(CameraStatus.WorldProduce);
        var now = Lens.Node.Position - own.Node.Position;
        Assert.True(now.Y > level + 0.3f, $"{now.Y}");
        Assert.Equal(MathF.Atan2(way.X, way.Z), MathF.Atan2(now.X, now.Z), 0.05f);
    }

    [Theory]
    [InlineData(true, 1.5f)]
    [InlineData(false, 20)]
    public void Panning_is_limited_in_a_world_only(bool world, float offset)
    {
        PutOwn();
        TestRoom.Be(world ? RoomMode.world : null);
        CutTo(CameraStatus.WorldProduce);
        Fingers.moveCallback!(new(-10_000));
        var moved = Director.GetCineCamera(CameraStatus.WorldProduce)!.ViewOffset;
        Assert.Equal(0, Vector3.Distance(new(offset, offset, 0), moved), 0.001f);
    }

    [Fact]
    public void A_recorded_path_is_replayed_in_a_loop()
    {
        PutOwn();
        CutTo(CameraStatus.Main);
        Controller.coutroBrain.Enabled = false;
        CameraManager.Instance.StartCapture();
        for (var x = 1; x <= 3; x++)
        {
            (Lens.Node.Position, Lens.Fov) = (new(x, 1, 4), 40 + x);
            Frames();
        }

        CameraManager.Instance.StopCapture();
        Controller.coutroBrain.Enabled = true;
        CutTo(CameraStatus.Shot);
        Director.CM_ShotCamHelper!.RestartTimeline();
        Assert.Equal([(1, 41), (2, 42), (3, 43), (1, 41), (2, 42)], Enumerable.Range(0, 5).Select(_ =>
        {
            Frames();
            return (Lens.Node.Position.X, Lens.Fov);
        }));

        // It does not take the place of a shot that is chosen later.
        CutTo(CameraStatus.Produce);
        Assert.True(Finish(Controller.SetNewAction("shot_half")));
        Frames(3);
        Assert.Equal(28, Lens.Fov);
    }

    [Fact]
    public void The_users_lens_takes_the_place_of_the_shots_own_until_the_next_shot()
    {
        PutOwn();
        CutTo(CameraStatus.Produce);
        Assert.True(Finish(Controller.SetNewAction("shot_push")));
        Advance(0.5);
        Controller.SetCameraFOV(70);
        Advance(3);
        Assert.Equal(70, Lens.Fov);
        Assert.True(Finish(Controller.SetNewAction("shot_half")));
        Advance(0.1);
        Assert.Equal(28, Lens.Fov);
    }

    [Fact]
    public void A_shot_plays_round_the_avatar_holds_its_last_pose_and_is_given_back()
    {
        var avatar = PutOwn().Node;
        var (held, facing) = (Held, Vector3.UnitX);
        avatar.Place(new(2, 0, 1), Maths.FromAngles(new(0, 90, 0)));
        CutTo(CameraStatus.Produce);

        // Distances are for the standard height; the avatar's own differs by some per cent.
        foreach (var (shot, seconds, distance, fov) in new[]
        {
            ("shot_push", 0.1, 4.4f, 36), ("shot_push", 6, 2.3f, 28),
            ("shot_full", 0.1, 4, 36), ("shot_half", 0.1, 2.3f, 28),
        })
        {
            Assert.True(Finish(Controller.SetNewAction(shot)));
            Advance(seconds);
            Assert.Equal((CameraStatus.Shot, fov), (Director._status, (int)MathF.Round(Lens.Fov)));
            Assert.InRange(Vector3.Dot(Lens.Node.Position - avatar.Position, facing) / distance, 0.9f, 1.1f);
            Assert.InRange(Vector3.Dot(Lens.Node.Forward, facing), -1, -0.99f);
            Assert.NotEqual(0, Lens.FigureReach);
        }

        Assert.True(Finish(Controller.SetNewAction("")));
        Advance(0.5);
        Assert.Equal((CameraStatus.Produce, 0), (Director._status, Lens.FigureReach));
        Assert.Equal(held, Held);
        CutTo(CameraStatus.Shot);
        Assert.Equal(36, Lens.Fov);
    }

    [Theory]
    [InlineData("shot_full")]
    [InlineData("shot_half")]
    [InlineData("shot_close")]
    [InlineData("shot_above")]
    public void A_shot_goes_down_to_who_sits_on_the_floor_and_up_again(string shot)
    {
        var avatar = PutOwn();
        CutTo(CameraStatus.Produce);
        Assert.True(Finish(Controller.SetNewAction(shot)));
        Advance(0.2);
        var standing = Lens.Node.Position.Y;

        Assert.True(Finish(avatar.animationController!.SetAnimation("pose_knees", silent: true)));
        Advance(0.2);
        Assert.InRange(Lens.ToViewport(avatar.HeadTopPoint!.Position).Y, 0.5f, 0.85f);
        var sitting = Lens.Node.Position.Y;

        avatar.animationController.ReturnDefault(withSequence: true);
        Advance(0.2);
        Assert.Equal(standing, Lens.Node.Position.Y, 0.001f);

        // Combinations and timelines play their clips in states of their own, which fade into each other.
        GoOnWith(avatar, "Clip2", "pose_knees");
        Advance(0.5);
        Assert.Equal(sitting, Lens.Node.Position.Y, 0.01f);
        GoOnWith(avatar, "Clip3", "pose_casual");
        for (var frame = 0; frame < 20; frame++)
        {
            Frames();
            Assert.InRange(Lens.ToViewport(avatar.HeadTopPoint!.Position).Y, 0.5f, 0.95f);
        }

        Assert.Equal(standing, Lens.Node.Position.Y, 0.001f);
    }

    [Theory]
    [InlineData("dance_step")]
    [InlineData("sport_squat")]
    public void A_close_up_goes_along_with_a_face_that_would_leave_it(string motion)
    {
        var avatar = PutOwn();
        CutTo(CameraStatus.Produce);
        Assert.True(Finish(Controller.SetNewAction("shot_close")));
        Assert.True(Finish(avatar.animationController!.SetAnimation(motion, silent: true)));
        for (var i = 0; i < 25; i++)
        {
            Advance(0.2);
            var chin = Lens.ToViewport(avatar.assetController!.bodyBoneMap["Joint_Head_"]!.Position);
            Assert.InRange(chin.X, 0.2f, 0.8f);
            Assert.InRange(chin.Y, 0.05f, 0.8f);
        }
    }

    static void Pinch(float amount)
    {
        Fingers.zoomCallback!(amount);
        Frames(2);
    }
}
