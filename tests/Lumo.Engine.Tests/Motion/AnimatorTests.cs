/*
 * Checks the animator, the clip player and the loading of their graphs and clips by comparing
 * bones, components and received events with values worked out by hand. The constructor writes a
 * graph and a rig, loads them and builds a figure whose node names match the rig's bones. Tests
 * then put clips made by Turn, Move and Clip into _clips under a state's name, start a state and
 * advance time. Tests that write further files call Restart before loading them, and from then on
 * use objects of their own instead of the fields.
 */
using Lumo.Engine.Tests.Content;

namespace Lumo.Engine.Tests.Motion;

public class AnimatorTests : ContentTest
{
    /// <summary>
    /// Act, Hold and Wave name no clip, so they play whatever the overrides hold under the state's
    /// own name. The test of faulty graphs replaces pieces of this text, such as At="0 4"; if those
    /// pieces change here, it would load an intact graph and fail.
    /// </summary>
    const string Graph = """
        <AnimGraph>
          <Float Name="speed"/><Float Name="pace" Value="1"/><Bool Name="again"/><Trigger Name="go"/>
          <AnimClip Name="slow" Length="2" Loop="true"/><AnimClip Name="fast" Length="0.5" Loop="true"/>
          <Layer Name="Base Layer">
            <State Name="Move" Speed="pace">
              <Blend By="speed" At="0 4"><Clip Name="slow"/><Clip Name="fast"/></Blend>
            </State>
            <State Name="Act" Repeat="again"/>
            <State Name="Hold"/>
            <Go From="Move" To="Act" On="go speed&lt;1" Fade="0.2"/>
            <Go From="Act" To="Move" On="!again" End="true" Fade="0.2"/>
          </Layer>
          <Layer Name="Arms" Weight="0" Mask="Arm"><State Name="Wave"/></Layer>
        </AnimGraph>
        """;

    readonly Animator _animator;
    readonly ClipOverrides _clips;
    readonly Listener _listener;
    readonly Node _hips, _arm, _foot;

    public AnimatorTests()
    {
        Write("resources/graph.xml", Graph);
        Write("resources/rig.xml",
            """<Rig><Bone Name="Hips" Place="0 2 0"/><Bone Name="Arm"/><Bone Name="Foot"/></Rig>""");
        var figure = new SceneObject("Figure");
        _hips = new SceneObject("Hips", new SceneObject("Root", figure.Node).Node).Node;
        (_arm, _foot) = (new SceneObject("Arm", _hips).Node, new SceneObject("Foot", _hips).Node);
        (_animator, _listener) = (figure.Add<Animator>(), figure.Add<Listener>());
        // The animator and _clips share one object, so a clip that a test assigns later reaches
        // the animator without setting Graph again.
        _animator.Graph = _clips = new ClipOverrides(Assets.Load<AnimGraph>("graph")!);
        _animator.Rig = Assets.Load<Rig>("rig");
    }

    float Arm => _arm.LocalAngles.Y;

    [Fact]
    public void Writes_the_whole_pose_at_speed_zero_but_never_scale()
    {
        // Halfway through, the arm is at 20 degrees and the hips at 0.75, which doubles to 1.5
        // because the rig's hips are twice as high as the clip's. The foot has no track and must
        // return to the rig's rest pose.
        _clips["Hold"] = Clip(1, Turn("Arm", 0, 40), Move("Hips", new(0, 1, 0), new(0, 0.5f, 0)));
        _animator.Speed = 0;
        _animator.Play("Base Layer.Hold", at: 0.5f);
        for (var frame = 0; frame < 3; frame++)
        {
            (_foot.LocalAngles, _arm.LocalAngles, _arm.LocalScale) = (new(30, 0, 0), new(0, 5, 0), new(2));
            Frames();
            Assert.Equal((Quaternion.Identity, new Vector3(2)), (_foot.LocalRotation, _arm.LocalScale));
            Assert.Equal(20, Arm, 0.1f);
            Assert.Equal(1.5f, _hips.LocalPosition.Y, 0.001f);
        }
    }

    [Fact]
    public void An_override_swapped_in_mid_state_keeps_time_and_parameters()
    {
        _clips["Hold"] = Clip(1, Turn("Arm", 0, 40));
        _animator.SetFloat("speed", 3);
        _animator.Play("Hold");
        _animator.Tick(0.5f);
        // State time is kept as a fraction: 0.5 of the new two-second clip lies midway between 60
        // and 80 degrees, hence 70.
        _animator.Graph = new ClipOverrides(_clips) { ["Hold"] = Clip(2, Turn("Arm", 60, 80)) };
        _animator.Tick(0);
        Assert.Equal(70, Arm, 0.1f);
        Assert.Equal((true, 0.5f, 3f), (_animator.IsIn("Hold"), _animator.StateTime(), _animator.GetFloat("speed")));
    }

    [Theory]
    [InlineData(true, "start end start end start")]
    [InlineData(false, "start end")]
    public void Events_fire_once_per_pass_also_at_the_very_end(bool repeats, string heard)
    {
        var clip = _clips["Act"] = Clip(1, Turn("Arm", 0, 40));
        // Added before the event at time 0 on purpose: the order heard must follow the times, not
        // the list. In 2.5 repeated passes the end of one pass is heard before the start of the
        // next.
        clip.Events.Add(new ClipEvent { Time = clip.Length, Method = nameof(Listener.Hear), Text = "end" });
        clip.Events.Add(new ClipEvent { Method = nameof(Listener.Hear), Text = "start" });
        _animator.SetBool("again", repeats);
        _animator.Play("Act");
        Advance(2.5);
        Assert.Equal(heard, string.Join(' ', _listener.Heard));
        Assert.Equal(repeats, _animator.IsIn("Act"));
    }

    [Fact]
    public void A_jump_skips_events_and_a_receiver_may_choose_the_next_state()
    {
        var clip = _clips["Act"] = Clip(1, Turn("Arm", 0, 40));
        clip.Events.Add(new ClipEvent { Time = 0.2f, Method = nameof(Listener.Hear), Text = "skipped" });
        // This event falls on the clip's end, where the graph's own way from Act to Move is due as
        // well. The state chosen by the receiver has to win.
        clip.Events.Add(new ClipEvent { Time = 1, Method = nameof(Listener.Hold) });
        _animator.Play("Act", at: 0.5f);
        Advance(1);
        Assert.Empty(_listener.Heard);
        Assert.True(_animator.IsIn("Hold"));
    }

    [Fact]
    public void A_trigger_waits_for_its_other_conditions_and_is_used_up()
    {
        _animator.SetFloat("speed", 2);
        _animator.Fire("go");
        // Naming a float here must leave it alone. Were speed set to 0, the condition speed<1
        // would hold and the state would change too early.
        _animator.Unfire("speed");
        Frames(3);
        Assert.True(_animator.IsIn("Move"));
        _animator.SetFloat("speed", 0);
        Frames();
        Assert.Equal((true, true, false), (_animator.IsIn("Act"), _animator.Blending(), _animator.GetBool("go")));
    }

    [Fact]
    public void Interrupted_fades_never_jump_even_into_the_same_state_with_another_clip()
    {
        var last = 0f;
        foreach (var angle in new[] { 90, 10, 80, 20, 70, 30, 60 })
        {
            _clips["Hold"] = Clip(1, Turn("Arm", angle, angle));
            _animator.Fade("Hold", 0.3f);
            // Eight frames are about 0.13 of the 0.3 seconds, so each new fade but the first
            // interrupts one still under way. Replacing the clip of the running state must not
            // show either: a cut would move the arm by tens of degrees, beyond the 9 allowed per
            // frame.
            for (var frame = 0; frame < 8; frame++, last = Arm)
            {
                Frames();
                Assert.InRange(Arm - last, -9, 9);
            }
        }

        Advance(0.3);
        Assert.Equal(60, Arm, 0.1f);
        Assert.False(_animator.Blending());
    }

    [Fact]
    public void Blends_mix_poses_and_rates_and_a_layer_keeps_to_its_mask()
    {
        (_clips["slow"], _clips["fast"]) = (Clip(2, Turn("Foot", 0, 0)), Clip(0.5f, Turn("Foot", 40, 40)));
        _clips["Wave"] = Clip(1, Turn("Arm", 80, 80), Turn("Foot", 80, 80));
        _animator.SetFloat("speed", 2);
        _animator.SetFloat("pace", 2);
        _animator.SetLayerWeight(1, 0.5f);
        // Speed 2 lies midway between 0 and 4, so both clips count half. Rates are mixed, not
        // lengths: (0.5 + 2) / 2 = 1.25 passes a second, times pace 2, times 0.2 seconds, is 0.5.
        // The second layer at half weight brings the arm to 40, while its mask keeps its foot
        // track out; otherwise the foot would stand at 50 instead of 20.
        _animator.Tick(0.2f);
        Assert.Equal(0.5f, _animator.StateTime(), 0.001f);
        Assert.Equal(20, _foot.LocalAngles.Y, 0.1f);
        Assert.Equal(40, Arm, 0.1f);
    }

    [Fact]
    public void Curves_reach_a_component_that_comes_later_and_let_go_of_it()
    {
        ClipCurve[] curves = [Steady("Face.smile", 0.8f), Steady("Face.isPlaying", 1)];
        _clips["Hold"] = new AnimClip { Length = 1, Curves = curves };
        _animator.Play("Hold");
        Frames();
        // Added while the state is already playing, so the curve's target must be looked up again
        // after Play.
        var face = new SceneObject("Head", _hips).Add<Face>();
        Advance(0.5);
        Assert.Equal((0.8f, true), (face.smile, face.isPlaying));

        _animator.Fade("Move", 0.2f);
        Advance(0.3);
        Assert.Equal((0f, false), (face.smile, face.isPlaying));
        // Once the fade is over the fields have their former values back, and the animator must
        // stop writing them, or this value would be lost in the next frame.
        face.smile = 0.3f;
        Frames();
        Assert.Equal(0.3f, face.smile);

        static ClipCurve Steady(string of, float value) =>
            new(CurveTarget.Named(of), new Curve(new CurveKey(0, value, 0, 0)), Returns: true);
    }

    [Fact]
    public void Root_motion_adds_up_over_passes_and_matching_arrives_in_time()
    {
        _clips["Act"] = Clip(1, Move("Root", default, new(0, 0, 1)));
        _animator.Node.LocalAngles = new Vector3(0, 90, 0);
        _animator.SetBool("again", true);
        _animator.RootMotion = true;
        _animator.Play("Act");
        // Each pass moves the root by 1, doubled for the higher hips, so 2.5 passes give 5. The
        // figure is turned by 90 degrees, which makes the clip's Z the world's X.
        Advance(2.5);
        Assert.Equal(5, _animator.Node.Position.X, 0.01f);

        _animator.Play("Hold");
        // Time 0.4 is the middle of the window from 0.2 to 0.6, so X has gone half the way from 5
        // to 7. The zero in the second vector leaves Y out, which is why the 9 is not reached.
        _animator.MatchRoot(new Vector3(7, 9, 0), new Vector3(1, 0, 1), 0.2f, 0.6f);
        Advance(0.4);
        Assert.Equal(6, _animator.Node.Position.X, 0.02f);
        Advance(0.3);
        Assert.True(Vector3.Distance(new Vector3(7, 0, 0), _animator.Node.Position) < 0.001f);
    }

    [Fact]
    public void A_copy_drives_its_own_bones_and_nothing_is_allocated()
    {
        _clips["Hold"] = Clip(1, Turn("Arm", 30, 30));
        var copy = EngineObject.Copy(_animator);
        copy.Play("Hold");
        // The fades are part of what is measured, and each leads into the state that is already
        // playing.
        Assert.Equal(0, AllocatedOver(30, () => copy.Fade("Hold", 0.05f, at: 0.3f)));
        Assert.Equal(30, copy.Node.Find("Root/Hips/Arm")!.LocalAngles.Y, 0.1f);
        Assert.Equal(0, Arm);
    }

    [Fact]
    public void One_clip_drives_components_of_two_classes_without_allocation()
    {
        Write("resources/pulse.xml", """
            <AnimClip Loop="true"><Curve Of="Graphic.Color.A" Keys="0 0, 1 0.5"/></AnimClip>
            """);
        Restart();
        // The curve names the base class Graphic, and one loaded clip has to find its property on
        // both derived classes. After 30 frames, half a second, alpha is halfway to 0.5.
        Graphic[] graphics = [new SceneObject("image").Add<Image>(), new SceneObject("raw").Add<RawImage>()];
        foreach (var graphic in graphics) graphic.Add<ClipPlayer>().Play(Assets.Load<AnimClip>("pulse")!);

        Frames(30);
        Assert.All(graphics, graphic => Assert.Equal(0.25f, graphic.Color.A, 0.01f));
        Assert.Equal(0, AllocatedOver(15));
    }

    [Fact]
    public void A_written_clip_drives_the_interface_and_leaves_its_last_pose()
    {
        Write("resources/pop.xml", """
            <AnimClip>
              <Curve Of="dot:Node.LocalScale.X" Keys="0 1, 0.5 2"/><Curve Of="UiGroup.Alpha" Keys="0 0, 0.5 0.5"/>
              <Event At="0.5" Call="Hear" Text="done"/>
            </AnimClip>
            """);
        Restart();
        var box = Show("""<Box Alpha="1"><Use.ClipPlayer Clips="pop"/><Box Name="dot"/></Box>""");
        var (player, listener) = (box.Get<ClipPlayer>()!, box.Add<Listener>());
        player.Play("pop");
        // Runs past the last key at 0.5 seconds: the player stops there by itself, the values
        // stay, and Single fails if the event came twice.
        Advance(1);
        Assert.Equal(new Vector3(2, 1, 1), Below(box, "dot").Node.LocalScale);
        Assert.Equal((0.5f, false, "done"), (box.Get<UiGroup>()!.Alpha, player.Playing, listener.Heard.Single()));
    }

    [Theory]
    [InlineData("To=\"Act\"", "To=\"Lost\"", "no state Lost")]
    [InlineData("By=\"speed\"", "By=\"sped\"", "no parameter sped")]
    [InlineData("At=\"0 4\"", "At=\"4 0\"", "one rising value")]
    public void A_faulty_graph_is_refused_with_its_reason(string right, string wrong, string reason)
    {
        Write("resources/faulty.xml", Graph.Replace(right, wrong));
        Restart();
        Assert.Null(Assets.Load<AnimGraph>("faulty"));
        ExpectLogged(reason);
    }

    /// <summary>
    /// The times 0 and 1 only hold the place; Clip stretches them to its length.
    /// </summary>
    static TrackSet Turn(string bone, float from, float to) => new([NameIds.Get(bone)], [0, 1],
        [Maths.FromAngles(new(0, from, 0)).AsVector4(), Maths.FromAngles(new(0, to, 0)).AsVector4()]);

    static TrackSet Move(string bone, Vector3 from, Vector3 to) =>
        new([NameIds.Get(bone)], [0, 1], [new(from, 0), new(to, 0)]);

    /// <summary>Made for hips half as high as the rig's.</summary>
    static AnimClip Clip(float length, params TrackSet[] tracks)
    {
        // Tells turns from moves by the fourth number of the first key: Move sets it to 0, while a
        // turn has the cosine of half its angle there, about 0.71 at 90 degrees. A turn must
        // therefore not start at 180 degrees. A lookup gives an empty group for a missing kind, so
        // clips with only turns or only moves work.
        var isTurn = tracks.Select(set => set with { Times = [0, length] }).ToLookup(set => set.Keys[0].W != 0);
        return new AnimClip { Length = length, HipsHeight = 1, Turns = [.. isTurn[true]], Moves = [.. isTurn[false]] };
    }

    public class Listener : Component
    {
        public List<string> Heard { get; } = [];

        /// <summary>
        /// Leaves a different line, so that picking this overload for an event that has a text
        /// would show in Heard.
        /// </summary>
        public void Hear() => Heard.Add("without text");

        public void Hear(string text) => Heard.Add(text);

        public void Hold() => Get<Animator>()!.Play("Hold");
    }

    /// <summary>
    /// Curves find this class and its fields by name, as in "Face.smile", so renaming either breaks
    /// the test that uses them.
    /// </summary>
    public class Face : Component
    {
        public float smile;
        public bool isPlaying;
    }
}
