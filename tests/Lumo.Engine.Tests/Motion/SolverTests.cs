/*
 * Checks the solvers that move bones after the fact: reaching hands, sinking hips, standing feet,
 * a turning head, posed fingers and swinging chains. Body builds a plain figure of straight limbs,
 * whose bone positions are the source of the expected numbers. A test sets targets or weights,
 * runs some frames and compares positions within a tolerance. As no animation resets the bones, a
 * solver that built on its own last result would drift, and switching one off has to restore the
 * pose by itself.
 */
namespace Lumo.Engine.Tests.Motion;

public class SolverTests : EngineTest
{
    readonly Node _figure = new SceneObject("Figure").Node;
    readonly BodySolver _solver;
    readonly BodyBones _bones;

    /// <summary>A figure with straight limbs and no animator: nothing but the solvers ever puts a bone back.</summary>
    public SolverTests() => _bones = (_solver = Body(_figure)).Bones;

    [Theory]
    [InlineData(0.2f, 1.2f, 0.3f, 1)]
    [InlineData(0.15f, 1.35f, 0.56f, 1)]
    [InlineData(0.3f, 1.6f, 0.1f, 1.3f)]
    public void A_hand_reaches_its_target_and_comes_back(float x, float y, float z, float armScale)
    {
        _bones.UpperArms[1]!.LocalScale = new Vector3(armScale, 1, 1);
        var (hand, effector) = (_bones.Hands[1]!, _solver[BodyPoint.RightHand]);
        var (rest, ahead) = (hand.Position, hand.Forward);
        (effector.Target, effector.PositionWeight, effector.RotationWeight) = (Bone(null, x, y, z), 1, 1);
        effector.Target.Angles = new Vector3(0, 40, 0);
        Frames(3);
        Near(effector.Target.Position, hand.Position, 0.025f);
        Assert.Equal(40, hand.Angles.Y, 0.1f);

        // With only the position still pulled, the hand must face as it did at rest, however the
        // arm is bent.
        effector.RotationWeight = 0;
        Frames(3);
        Near(ahead, hand.Forward, 1e-3f);

        // No frame runs between this and the check, so disabling must put the bones back at once.
        _solver.Enabled = false;
        Near(rest, hand.Position, 1e-5f);
    }

    [Theory]
    [InlineData(0.6f, 0)]
    [InlineData(0.6f, 80)]
    [InlineData(1.5f, 0)]
    public void Hands_of_two_who_are_not_of_one_height_meet_halfway_whoever_is_first(float size, float raised)
    {
        var other = new SceneObject("Other").Node;
        (other.LocalScale, other.Position) = (new Vector3(size), new Vector3(0.5f, 0, 0.3f));
        var (own, others) = (_bones.Hands[1]!, Body(other).Bones.Hands[1]!);
        (_bones.UpperArms[1]!.LocalAngles, other.Angles) = (new Vector3(0, 0, raised), new Vector3(0, 180, 0));
        // Taken before any frame, as the solvers move both hands. At size 0.6 with the arm down
        // these are 0.81 and 1.35, and the hands must meet between 0.91 and 1.25, so neither side
        // may do all the reaching.
        var (low, high) = (Math.Min(own.Position.Y, others.Position.Y), Math.Max(own.Position.Y, others.Position.Y));
        // Each solver's target hangs on the other figure's hand and moves as that one is solved.
        // The two depend on each other in a circle, whichever runs first.
        foreach (var (hand, solver) in new[] { (own, other.Get<BodySolver>()!), (others, _solver) })
            (solver[BodyPoint.RightHand].Target, solver[BodyPoint.RightHand].PositionWeight) = (Bone(hand, 0, 0), 1);
        Frames(3);
        Near(own.Position, others.Position, 0.06f);
        Assert.InRange(own.Position.Y, low + 0.1f, high - 0.1f);
    }

    [Fact]
    public void A_hand_stays_out_of_a_head_that_is_large_for_the_arms()
    {
        var (left, hand, head) = (_bones.Hands[0]!.Position, _bones.Hands[1]!, _bones.Head!);
        head.Add<SpringCollider>().Radius = 0.1f;
        // Puts the head about 0.07 from the hand, inside its radius of 0.1. No effector has a
        // target, so only the head can push the hand away, and the other hand must not stir.
        head.Position = hand.Position + new Vector3(0.05f, 0.05f, 0);
        Frames(3);
        Assert.Equal(0.178f, Vector3.Distance(head.Position + new Vector3(0, 0.028f, 0), hand.Position), 0.002f);
        Near(left, _bones.Hands[0]!.Position, 1e-5f);
    }

    [Fact]
    public void A_forearm_goes_past_the_head()
    {
        var (elbow, hand, head) = (_bones.Forearms[1]!, _bones.Hands[1]!, _bones.Head!);
        head.Add<SpringCollider>().Radius = 0.05f;
        // The forearm's middle starts 0.03 from the head's centre, within the radius of 0.05. It
        // is worked out again after the frames because elbow and hand have moved.
        head.Position = (elbow.Position + hand.Position) / 2 + new Vector3(0, 0.03f, 0);
        Frames(3);
        var middle = (elbow.Position + hand.Position) / 2;
        Assert.InRange(Vector3.Distance(head.Position, middle), 0.055f, 0.08f);
    }

    [Fact]
    public void Hips_sink_to_a_low_seat_while_the_feet_stay_and_come_up_again()
    {
        // Hips go from 0.9 to 0.7 while the feet stay at 0.1, so the legs, 0.8 long, have to bend.
        // After the return the height is compared exactly: nothing may be left over.
        _solver.Sink = 0.2f;
        Advance(2);
        Assert.Equal(0.7f, _bones.Spine[0].Position.Y, 0.01f);
        Near(new Vector3(0.1f, 0.1f, 0), _bones.Feet[1]!.Position, 0.002f);

        _solver.Sink = 0;
        Advance(3);
        Assert.Equal(0.9f, _bones.Spine[0].Position.Y);
    }

    [Fact]
    public void Feet_stand_on_a_step_with_the_knee_forward_and_no_trace_remains()
    {
        Ground(new Vector3(-0.5f, -0.6f, 0));
        Ground(new Vector3(0.5f, -0.35f, 0));
        var grounder = _figure.Add<FootGrounder>();
        grounder.Solver = _solver;
        // The expected heights fit boxes of unit size: their tops are at -0.1 and 0.15, and a foot
        // bone sits 0.1 above its ground. The lower foot at 0 is out of reach of a leg of 0.8 from
        // hips at 0.9, so the hips must sink too, which bends the other knee.
        Advance(1);
        Near(new Vector3(-0.1f, 0, 0), _bones.Feet[0]!.Position, 0.002f);
        Near(new Vector3(0.1f, 0.25f, 0), _bones.Feet[1]!.Position, 0.002f);
        Assert.True(_bones.Calves[1]!.Position.Z > 0.2f);
        Assert.Equal(0, AllocatedOver(10));

        grounder.Enabled = false;
        Near(new Vector3(0.1f, 0.1f, 0), _bones.Feet[1]!.Position, 1e-5f);
        Assert.Equal(0.9f, _bones.Spine[0].Position.Y);

        static void Ground(Vector3 center)
        {
            var box = new SceneObject("Ground") { Layer = 12 }.Add<BoxCollider>();
            box.Center = center;
        }
    }

    [Theory]
    [InlineData(40, 1, 40)]
    [InlineData(-40, 0.5f, -20)]
    [InlineData(95, 1, 70)]
    [InlineData(170, 1, 0)]
    public void The_head_turns_as_far_as_a_neck_goes_and_does_not_creep(float bearing, float weight, float yaw)
    {
        _figure.Angles = new Vector3(0, 90, 0);
        var look = _figure.Add<LookAtSolver>();
        look.SetChain(_bones.Spine, _bones.Head!, _bones.Eyes, _bones.Root!);
        (look.Target, look.Weight) = (Bone(null, 0, 0), weight);
        look.Target.Position = _bones.Head!.Position
            + Vector3.Transform(Vector3.UnitZ, Maths.FromAngles(new(0, 90 + bearing, 0)));
        // One frame would do to turn the head; twenty show that the angle does not grow when each
        // frame starts from bones nobody has reset.
        Frames(20);
        Assert.Equal(yaw, Maths.DeltaAngle(90, _bones.Head.Angles.Y), 0.5f);
        Assert.Equal(Quaternion.Identity, _bones.Spine[0].LocalRotation);
    }

    [Fact]
    public void A_chain_bends_to_its_target_and_fingers_copy_a_pose()
    {
        var ccd = _figure.Add<CcdSolver>();
        (ccd.Chain, ccd.Target) =
            ([_bones.UpperArms[0], _bones.Forearms[0], _bones.Hands[0]], Bone(null, -0.3f, 1.2f, 0.3f));
        var (finger, poser) = (Bone(_bones.Hands[1], 0.1f, 0), _bones.Hands[1]!.Add<HandPoser>());
        (poser.PoseRoot, poser.Weight) = (Bone(null, 0, 0), 0.5f);
        // The posed bone lies below PoseRoot as the finger lies below the hand. At weight 0.5 its
        // 60 degrees arrive as 30.
        Bone(poser.PoseRoot, 0, 0).LocalAngles = new Vector3(0, 0, 60);
        Frames(5);
        Near(ccd.Target.Position, _bones.Hands[0]!.Position, 0.01f);
        Assert.Equal(30, finger.LocalAngles.Z, 0.1f);
    }

    [Theory]
    [InlineData(20)]
    [InlineData(60)]
    [InlineData(144)]
    public void Hair_trails_swings_back_and_comes_to_rest_at_any_frame_rate(int rate)
    {
        var tip = Hair(out _);
        var (least, most) = (0f, 0f);
        for (var frame = 0; frame < 6 * rate; frame++)
        {
            // The figure covers 2 units in the first second at each frame rate, then stands still
            // for the rest of the six.
            if (frame > 0 && frame <= rate) _figure.Position += new Vector3(0, 0, 2f / rate);
            Loop.Step(1f / rate);
            // Measured in the figure's space, so its own travel does not count: negative means the
            // hair trails, positive that it swings ahead after the stop.
            var behind = _figure.PointToLocal(tip.Position).Z;
            (least, most) = (Math.Min(least, behind), Math.Max(most, behind));
        }

        Assert.InRange(least, -0.2f, -0.04f);
        Assert.InRange(most, 0.02f, 0.2f);
        Near(new Vector3(0, 1.2f, 2), tip.Position, 0.002f);
        Assert.Equal(0, AllocatedOver(60));
        var resting = tip.Position;
        Frames(10);
        // Compared exactly, since hair at rest must not tremble.
        Assert.Equal(resting, tip.Position);
    }

    [Fact]
    public void Hair_keeps_out_of_colliders_and_is_not_flung_by_a_jump()
    {
        var tip = Hair(out var chain);
        Frames();
        // Five units in one frame has to count as a jump, not as speed: the hair must hang
        // straight below the head right afterwards.
        _figure.Position = new Vector3(5, 0, 0);
        Frames();
        Near(new Vector3(5, 1.2f, 0), tip.Position, 0.001f);

        var shoulder = Bone(_figure, 0.03f, 1.2f).Add<SpringCollider>();
        chain.Colliders.Add(shoulder);
        Advance(1);
        Assert.InRange(Vector3.Distance(shoulder.Node.Position, tip.Position), 0.095f, 0.12f);

        EngineObject.DestroyNow(shoulder.Object);
        // The chain still lists the destroyed collider and loses its last bone. It has to go on
        // with what is left, and the bone before the tip must hang straight again.
        EngineObject.DestroyNow(tip.Object);
        Advance(1);
        Assert.Equal(5, chain.Root.Child(0).Child(0).Position.X, 0.001f);
    }

    [Fact]
    public void A_balloon_stays_above_a_hand_that_turns_even_far_away()
    {
        _figure.Add<CullGroup>();
        var held = Bone(_bones.Hands[1], 0, 0);
        var (balloon, chain) = (Bone(held, 0, 0.7f), held.Add<SpringChain>());
        (chain.Root, chain.Stiffness, chain.Gravity) = (held, 0.1f, 1);
        Frames(2);
        // Fixed to the hand, the balloon would tip over to a height of only about 0.12 above it.
        // The chain has to bring it back to 0.7 straight up.
        _bones.Hands[1]!.LocalAngles = new Vector3(0, 30, -80);
        Advance(4);
        Near(held.Position + 0.7f * Vector3.UnitY, balloon.Position, 0.005f);
    }

    Node Hair(out SpringChain chain)
    {
        var root = Bone(_bones.Head, 0, 0);
        chain = root.Add<SpringChain>();
        (chain.Root, chain.Stiffness, chain.Damping) = (root, 0.35f, 0.25f);
        // Three bones of 0.1 below the head at 1.5 put the returned tip at 1.2.
        return Bone(Bone(Bone(root, 0, -0.1f), 0, -0.1f), 0, -0.1f);
    }

    /// <summary>
    /// Bones are filled in after the solver is added but before the caller runs a frame. Side 0 has
    /// negative X and side 1 positive. At scale 1 the hands are at height 1.35 and X 0.65 to either
    /// side, the hips at 0.9 and the feet at 0.1.
    /// </summary>
    static BodySolver Body(Node figure)
    {
        var solver = figure.Add<BodySolver>();
        var bones = solver.Bones;
        var hips = Bone(bones.Root = Bone(figure, 0, 0), 0, 0.9f);
        var chest = Bone(hips, 0, 0.2f);
        bones.Spine.AddRange(hips, chest);
        bones.Head = Bone(chest, 0, 0.4f);
        foreach (var (side, x) in new[] { (0, -1), (1, 1) })
        {
            bones.UpperArms[side] = Bone(chest, 0.15f * x, 0.25f);
            bones.Forearms[side] = Bone(bones.UpperArms[side]!, 0.25f * x, 0);
            bones.Hands[side] = Bone(bones.Forearms[side]!, 0.25f * x, 0);
            bones.Thighs[side] = Bone(hips, 0.1f * x, 0);
            bones.Calves[side] = Bone(bones.Thighs[side]!, 0, -0.4f);
            bones.Feet[side] = Bone(bones.Calves[side]!, 0, -0.4f);
        }

        return solver;
    }

    /// <summary>
    /// The offset is in the parent's space, so a scaled figure gets shorter or longer limbs;
    /// without a parent it is a place in the world.
    /// </summary>
    static Node Bone(Node? parent, float x, float y, float z = 0)
    {
        var bone = new SceneObject("Bone", parent).Node;
        bone.LocalPosition = new Vector3(x, y, z);
        return bone;
    }

    static void Near(Vector3 expected, Vector3 actual, float within) =>
        Assert.True(Vector3.Distance(expected, actual) <= within, $"Expected {expected}, found {actual}.");
}
