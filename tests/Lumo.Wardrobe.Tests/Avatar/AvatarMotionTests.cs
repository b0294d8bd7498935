using Lumo.Character;

namespace Lumo.Client.Tests;

/// <summary>The real bodies, clips and hair under the engine's animator and solvers.</summary>
public class AvatarMotionTests : ClientTest
{
    const string LongHairAndSkirt = TestAvatars.Default + "_shaonv";

    readonly LumoCharaCon _avatar;
    readonly Animator _animator;

    public AvatarMotionTests()
    {
        _avatar = TestAvatars.Put(1, TestAvatars.Outfit(LongHairAndSkirt));
        _animator = _avatar.Get<Animator>()!;

        // Solvers skip whom no camera sees.
        var camera = new SceneObject("Watcher", _avatar.Node).Add<Camera>();
        camera.Node.LocalPosition = new Vector3(0, 1, -3);
        Advance(0.5);
    }

    [Theory]
    [InlineData("walk", 1.8f)]
    [InlineData("run", 4)]
    public void A_gait_plants_its_feet_and_the_hair_swings(string gait, float speed)
    {
        var (heel, hair) = (Bone("Joint_L_Heel"), Bone("cn_hair_back_long_C_0"));
        _avatar.Node.Angles = new Vector3(0, 90, 0);
        _animator.SetFloat("speed", speed);
        var (slowest, lowest, swing) = (float.MaxValue, float.MaxValue, 0f);
        for (var frame = 0; frame < 120; frame++)
        {
            var before = heel.Position;
            _avatar.Node.Position += _avatar.Node.Forward * (speed / 60);
            Frames();
            if (frame < 60) continue;
            (slowest, lowest) =
                (Math.Min(slowest, Math.Abs(heel.Position.X - before.X) * 60), Math.Min(lowest, heel.Position.Y));
            swing = Math.Max(swing, Maths.Angle(hair.Up, hair.Parent!.Up));
            if (frame % 8 == 0) Keep($"{gait}-{frame:000}");
        }

        Assert.InRange(slowest, 0, 0.2f * speed);
        Assert.InRange(lowest, -0.02f, 0.08f);
        Assert.InRange(swing, 2.5f, 50);
        Until(() => AllocatedOver(30) == 0);
    }

    [Fact]
    public void The_feet_find_two_levels_and_the_head_its_target()
    {
        var (left, right) = (Bone("Joint_L_Heel"), Bone("Joint_R_Heel"));
        var level = (Left: left.Position.Y, Right: right.Position.Y);
        var step = new SceneObject("Step") { Layer = 12 }.Add<BoxCollider>();
        step.Center = new Vector3(0.5f, -0.3f, 0);
        var (bones, look) = (_avatar.assetController!.GetGrounder()!.Solver.Bones, _avatar.Get<LookAtSolver>()!);
        look.SetChain(bones.Spine, bones.Head!, bones.Eyes, bones.Root!);
        look.Target = new SceneObject("Friend").Node;
        look.Target.Position = new Vector3(2, 2, 2);
        Advance(1);
        Keep("step");

        Assert.Equal(level.Left, left.Position.Y, 0.01f);
        Assert.Equal(level.Right + 0.2f, right.Position.Y, 0.01f);
        Assert.InRange(Maths.Angle(bones.Head!.Forward, look.Target.Position - bones.Head.Position), 0, 3);
    }

    [Fact]
    public void A_raised_hand_arrives_and_takes_the_collarbone_along()
    {
        var (hand, shoulder) = (Bone("Joint_R_Hand"), Bone("Joint_R_UpperArm"));
        var (before, effector) = (shoulder.Position, _avatar.InChildren<BodySolver>()![BodyPoint.RightHand]);
        (effector.Position, effector.PositionWeight) = (before + new Vector3(0.2f, 0.25f, 0.1f), 1);
        Advance(0.3);
        Keep("reach");

        Assert.InRange(Vector3.Distance(effector.Position, hand.Position), 0, 0.005f);
        Assert.InRange(shoulder.Position.Y - before.Y, 0.015f, 0.06f);
    }

    [Theory]
    [InlineData(0, 0, 0, 0, 0)]
    [InlineData(60, -30, 42, -30, 0)]
    [InlineData(-30, 90, 66, -30, 0)]
    [InlineData(90, 90, 90, 90, 100)]
    public void A_skirt_spreads_over_a_stride_and_lies_on_a_lap(float left, float right, float front, float back,
        float lap)
    {
        _animator.Enabled = _avatar.InChildren<BodySolver>()!.Enabled = false;
        Bone("Joint_Hips").LocalAngles = default;
        Bone("Joint_L_UpperLeg").LocalAngles = new Vector3(-left, 0, 0);
        Bone("Joint_R_UpperLeg").LocalAngles = new Vector3(-right, 0, 0);
        Frames();

        Assert.Equal(front, Lift("Hem_Front"), 0.5f);
        Assert.Equal(back, Lift("Hem_Back"), 0.5f);
        Assert.Equal((lap, lap, 0), (Weight("Lap"), Weight("LapUnderTop"), Weight("LapUnderLongCoat")));

        float Lift(string hem) => float.RadiansToDegrees(MathF.Atan2(-Bone(hem).Up.Z, Bone(hem).Up.Y));
    }

    [Theory]
    [InlineData(0, 0.3f, 95)]
    [InlineData(0, 0.8f, 0)]
    [InlineData(0.3f, 0, 0)]
    public void A_skirt_gathers_in_a_hug_and_not_at_arms_length_or_side_by_side(float aside, float ahead,
        float gathered)
    {
        var friend = TestAvatars.Put(2, TestAvatars.Outfit(TestAvatars.Default));
        friend.Node.Position = _avatar.Node.PointToWorld(new Vector3(aside, 0, ahead));
        var hand = _avatar.InChildren<BodySolver>()![BodyPoint.LeftHand];
        (hand.Target, hand.PositionWeight) = (friend.assetController!.bodyBoneMap["Joint_Chest"], 1);
        Frames(2);
        Assert.Equal(gathered, Weight("UnderLongCoat"));

        hand.PositionWeight = 0;
        Frames(2);
        Assert.Equal(0, Weight("UnderLongCoat"));
    }

    [Theory]
    [InlineData("Joint_L_Hand", 0.25f)]
    [InlineData("Joint_R_Hand", 0.3f)] // The right leg stands aside, and the skirt with it.
    public void Hands_hang_beside_a_skirt_and_those_with_a_bag_further_away(string hand, float withBag)
    {
        Assert.InRange(Aside(), 0.2f, 0.35f);

        new SceneObject("Bag", Bone(hand)).Add<SpringChain>();
        Assert.InRange(Aside(), withBag, 0.35f);

        float Aside()
        {
            Advance(0.5);
            return ((Bone(hand).Position - Bone("Joint_Hips").Position) with { Y = 0 }).Length();
        }
    }

    [Fact]
    public void Arms_hang_beside_a_round_belly()
    {
        var slim = Aside();
        foreach (var slider in _avatar.Get<CharacterBodyCustomize>()!.parameters[18..24]) slider.value = slider.max;
        Assert.InRange(Aside() - slim, 0.02f, 0.08f);

        float Aside()
        {
            Frames(2);
            return Math.Abs(Bone("Joint_Spine").PointToLocal(Bone("Joint_L_LowerArm").Position).X);
        }
    }

    [Fact]
    public void A_bag_hangs_beside_the_knee_and_not_through_the_lap()
    {
        _animator.Enabled = false;
        Bone("Joint_L_UpperLeg").LocalAngles = Bone("Joint_R_UpperLeg").LocalAngles = new Vector3(-90, 0, 0);
        Assert.InRange(Ahead(), -0.1f, 0.15f);

        new SceneObject("Bag", Bone("Joint_L_Hand")).Add<SpringChain>();
        Assert.InRange(Ahead(), 0.2f, 0.35f);

        float Ahead()
        {
            Frames(2);
            return Bone("Joint_Hips").PointToLocal(Bone("Joint_L_Hand").Position).Z;
        }
    }

    [Fact]
    public void A_hand_that_holds_something_hangs_where_it_would_rest_on_the_hip()
    {
        const float HandOnHip = 3;
        _animator.SetFloat("idleID", HandOnHip);
        Assert.InRange(Height(), 0.08f, 0.2f);

        new SceneObject("Flowers", Bone("AccNode_Handheld_L"));
        Assert.InRange(Height(), -0.15f, 0);

        float Height()
        {
            Advance(0.5);
            return Bone("Joint_Hips").PointToLocal(Bone("Joint_L_Hand").Position).Y;
        }
    }

    [Fact]
    public void A_raised_arm_goes_past_a_wide_brim()
    {
        _animator.Enabled = false;
        Bone("Joint_L_UpperArm").LocalAngles = new Vector3(0, 0, -90);
        Assert.InRange(Aside(), 0.1f, 0.2f);

        new SceneObject("Hat", Bone("AccNode_Hat")).Add<Brim>().radius = 0.28f;
        Assert.InRange(Aside(), 0.25f, 0.4f);

        float Aside()
        {
            Frames(2);
            return (Bone("Joint_Head_").PointToLocal(Bone("Joint_L_Hand").Position) with { Y = 0 }).Length();
        }
    }

    [Fact]
    public void Fingers_close_around_what_a_hanging_hand_holds_and_open_when_it_goes()
    {
        Assert.InRange(Curl("R"), 0, 35);

        var bag = new SceneObject("Bag", Bone("AccNode_Handheld_R"));
        bag.Add<Grip>();
        Assert.InRange(Curl("R"), 45, 70);
        Assert.InRange(Curl("L"), 0, 35);

        EngineObject.DestroyNow(bag);
        Assert.InRange(Curl("R"), 0, 35);

        float Curl(string side)
        {
            Frames(2);
            var finger = Bone($"Joint_{side}_MiddleIntermediate").LocalRotation;
            return float.RadiansToDegrees(2 * MathF.Acos(Math.Abs(finger.W)));
        }
    }

    float Weight(string shape)
    {
        var skirt = _avatar.InChildren<LapDrape>()!.InChildren<SkinRenderer>()!;
        return skirt.GetShape(Enumerable.Range(0, skirt.Mesh!.ShapeCount).First(i => skirt.Mesh.ShapeName(i) == shape));
    }

    Node Bone(string name)
    {
        List<Node> nodes = [];
        _avatar.AllInChildren(nodes);
        return nodes.First(node => node.Name == name);
    }

    void Keep(string name) =>
        TestAvatars.Keep($"motion-{name}", _avatar.Node.Position + new Vector3(0, 0.8f, 0), 1.7f, 300, 440);
}
