using Lumo.App;
using Lumo.Interaction;

namespace Lumo.Client.Tests;

public class ScenePartTests() : EngineTest(options => options.Types = [typeof(InOutDisplay).Assembly])
{
    /// <summary>
    /// Both transitions have a fade of 0, so a state change does not pass through a blend before
    /// IsIn is asked. The door test and the ghost test both rely on the state name Look.
    /// </summary>
    const string DoorGraph = """
        <AnimGraph>
          <Trigger Name="Open"/><Trigger Name="Close"/>
          <Layer Name="Base Layer">
            <State Name="Idle"/><State Name="Look"/>
            <Go From="Idle" To="Look" On="Open" Fade="0"/>
            <Go From="Look" To="Idle" On="Close" Fade="0"/>
          </Layer>
        </AnimGraph>
        """;

    readonly SceneObject _host = new("host", rect: true);

    [Fact]
    public void A_visitor_opens_the_door_and_sees_only_the_inside_once_it_has_closed()
    {
        var house = _host.Add<InOutDisplay>();
        (house.inDisplay, house.outDisplay) = (new SceneObject("in"), new SceneObject("out"));
        house.displaySet();
        var door = Trigger(x: 5).Add<DoorWindow_openclose>();
        door.inoutCtrl = _host;
        var leaf = Animate(door.Object);
        Trigger(x: 10).Add<InDisplay>().inoutCtrl = _host;
        var visitor = new SceneObject("visitor").Add<CapsuleCollider>().Node;

        // The visitor starts outside, opens the door at 5 and stands inside at 10. There the door
        // has left its open state, but both sides stay visible until closed() is called.
        Assert.Equal((false, false, true), WalkTo(0));
        Assert.Equal((true, true, true), WalkTo(5));
        Assert.Equal((false, true, true), WalkTo(10));
        // The graph holds only states and triggers, so the test itself reports that the door has
        // finished closing. After that only the inside may be visible.
        door.closed();
        Assert.Equal((false, true, false), WalkTo(10));
        Assert.Equal((false, false, true), WalkTo(20));

        (bool Open, bool Inside, bool Outside) WalkTo(float x)
        {
            // The visitor jumps instead of walking: going from 10 to 20 leaves the inside trigger
            // without touching the door trigger at 5 again.
            visitor.Position = Vector3.UnitX * x;
            Frames(6);
            return (leaf.IsIn("Look"), house.inDisplay.Active, house.outDisplay.Active);
        }
    }

    [Fact]
    public void All_ghosts_play_the_pressed_state()
    {
        var buttons = _host.Add<GhostAnimation>();
        buttons.animators = [Animate(new SceneObject("one")), Animate(new SceneObject("two"))];
        buttons.ANim2Press();
        Frames();
        Assert.All(buttons.animators, ghost => Assert.True(ghost.IsIn("Look")));
    }

    [Fact]
    public void An_overlay_stays_last_only_while_enabled()
    {
        var overlay = new SceneObject("overlay", _host.Node).Add<BlankLastDraw>();
        // The overlay starts at index 0 and moves behind the first sibling, to 1. While disabled
        // it stays at 1 although a second sibling follows it. Enabled again, with three siblings
        // present, it goes to 3.
        Assert.Equal(1, PlaceAfterANewSibling());
        overlay.Enabled = false;
        Assert.Equal(1, PlaceAfterANewSibling());
        overlay.Enabled = true;
        Assert.Equal(3, PlaceAfterANewSibling());

        int PlaceAfterANewSibling()
        {
            _ = new SceneObject("sibling", _host.Node);
            Frames();
            return overlay.Node.SiblingIndex;
        }
    }

    [Fact]
    public void The_time_is_told_without_allocating_and_a_missing_material_is_no_error()
    {
        var image = _host.Add<Image>();
        _host.Add<ExternalTimeControl>().scale = 2;
        // This frame runs while the image has no material yet, which must pass without an error.
        Frames();
        image.Material = new Material("prop");
        // Measures 20 frames again and again until one measurement shows no allocation, so
        // allocations during warm-up do not fail the test.
        Until(() => AllocatedOver(20) == 0);
    }

    [Fact]
    public void Readbacks_advance_once_a_pass_until_they_are_done()
    {
        var updater = AsyncGPUReadbackPluginUpdater.Instance;
        Readback quick = new(steps: 1), slow = new(steps: 5), removed = new(steps: 5);
        // The slow request is added twice but must be updated once a pass, hence 2 after two
        // passes. The quick one is done after the first pass and stays at 1, and the removed one
        // stays at 0.
        foreach (var request in new[] { quick, slow, slow, removed }) updater.AddRequest(request);
        updater.RemoveRequest(removed);
        updater.DoUpdate();
        updater.DoUpdate();
        Assert.Equal((1, 2, 0), (quick.Updates, slow.Updates, removed.Updates));
    }

    [Fact]
    public void A_collected_thing_goes_away_with_its_marker()
    {
        var seat = new SceneObject("seat");
        // The marker sits on a child of the host and the helper on the host itself, so the
        // hierarchy is all that connects them.
        seat.Node.SetParent(_host.Node, keepWorld: false);
        var marker = seat.Add<Marker>();
        var helper = _host.Add<TempAnimationHelper>();
        (helper.elementComponent, helper.hideObject) = (helper, new SceneObject("shell"));
        helper.OnCollectionCollected();
        Assert.Equal((false, false), (marker.Shown, helper.hideObject.Active));
    }

    [Fact]
    public void Keys_show_hide_and_move_their_objects()
    {
        SceneObject buttons = new("buttons"), hint = new("hint"), stage = new("stage"), help = new("help");
        _host.Add<HideShowButtons>().buttons = buttons;
        _host.Add<ToggleSceneObjectEnable>()._go = hint;
        _host.Add<HideImage>().controlsImage = help;
        var pass = _host.Add<PassStage>();
        (pass.stage, pass.target) = (stage, _host.Node);
        (_host.Node.Position, stage.Node.Position) = (Vector3.UnitX, Vector3.UnitY);

        // After one Tab and one H all four objects are hidden. The second round repeats both keys,
        // which must bring the buttons and the hint back.
        Press(Key.Tab, Key.H);
        Assert.Equal([false, false, false, false], [buttons.Active, hint.Active, stage.Active, help.Active]);
        Press(Key.Tab, Key.H, Key.S, Key.P);
        Assert.Equal([true, true, true], [buttons.Active, hint.Active, stage.Active]);
        // The expected point combines x = 1 from the target with y = 1 from the stage's own
        // position.
        Assert.Equal(new Vector3(1, 1, 0), stage.Node.Position);
    }

    [Fact]
    public void The_camera_flies_past_the_tried_avatars_on_the_key()
    {
        var scene = _host.Add<UseFaceFile>();
        scene.cam = new SceneObject("camera").Add<Camera>();
        (scene.speed, scene.startPosition, scene.endPosition) = (5, Vector3.UnitZ, new(0, 1, 4));
        scene.endRotation = new(0, 90, 0);
        Press(Key.E);
        Assert.True(scene.moving);
        Advance(2);
        Assert.False(scene.moving);
        // The flight may end slightly short of its goal: up to 0.1 away in position, and between
        // 80 and 90 degrees for a goal of 90.
        Assert.InRange(Vector3.Distance(scene.cam.Node.Position, scene.endPosition), 0, 0.1f);
        Assert.InRange(Maths.ToAngles(scene.cam.Node.Rotation).Y, 80, 90);
    }

    [Fact]
    public void Sounds_are_mixed_in_after_a_second_and_on_the_key()
    {
        var test = _host.Add<TestAudioMixing>();
        (test.clip, test.mixClip) = (Tone("first"), Tone("second"));
        Advance(0.9);
        Assert.Null(AudioMixingManager.Instance.GetSound("first"));
        // At 0.9 seconds the first sound must still be missing. This step brings the time to 1.1,
        // past the one-second mark, before the key is pressed.
        Advance(0.2);
        Press(Key.M);
        foreach (var name in (string[])["first", "second"])
        {
            var sound = AudioMixingManager.Instance.GetSound(name)!;
            var input = sound.Get<AudioMixerSessionInput>()!;
            Assert.Equal((0.5f, true, true), (input.volume, input.muteOwnOutput, sound.Loop));
        }

        // 48000 zero samples at a rate of 48000 make one silent second.
        static SoundClip Tone(string name) => SoundClip.FromSamples(name, new float[48000], 1, 48000);
    }

    [Fact]
    public void A_mover_circles_its_start_once_in_pi_seconds()
    {
        var centre = _host.Node.Position = new Vector3(3, 4, 5);
        _host.Add<Mover>();
        Frames();
        // The offset is taken before time moves on, because it is the reference for the opposite
        // point of the circle.
        var first = _host.Node.Position - centre;
        Advance(Math.PI / 2);
        Assert.Equal(1, first.Length(), 0.001f);
        // A full circle takes pi seconds, so half of that time must lead to the reversed offset.
        // The speed is 2 units a second at radius 1, so a tolerance of 0.04 allows for about 0.02
        // seconds of frame rounding.
        Assert.Equal(0, Vector3.Distance(centre - first, _host.Node.Position), 0.04f);
    }

    [Fact]
    public void The_fog_button_turns_the_fog_on()
    {
        var button = _host.Add<FogTest>().but = _host.Add<Button>();
        Frames();
        button.Clicked.Invoke();
        Assert.Equal((true, new Color(1, 1, 0), 30f), (Atmosphere.Fog, Atmosphere.FogColor, Atmosphere.FogEnd));
    }

    static Collider Trigger(float x)
    {
        var box = new SceneObject("trigger").Add<BoxCollider>();
        (box.Trigger, box.Node.Position) = (true, Vector3.UnitX * x);
        return box;
    }

    static void Press(params Key[] keys)
    {
        // Frames run after each key, so a key is handled before the next one is pressed and a
        // later press of the same key counts separately.
        foreach (var key in keys)
        {
            Input.Press(key);
            Frames(3);
        }
    }

    Animator Animate(SceneObject obj)
    {
        // The graph file has to exist before Assets.Load asks for it. Repeated calls write the
        // same text, so a test may prepare several animators.
        Folder.Write("content/resources/door.xml", DoorGraph);
        var animator = obj.Add<Animator>();
        animator.Graph = Assets.Load<AnimGraph>("door");
        return animator;
    }

    sealed class Readback(int steps) : IReadbackRequest
    {
        public int Updates { get; private set; }

        /// <summary>
        /// Derived from the update count: with 5 steps, two passes leave the request unfinished at
        /// 2.
        /// </summary>
        public bool Done => Updates >= steps;

        public void Update() => Updates++;
    }

    sealed class Marker : InteractionBaseController
    {
        public bool Shown { get; private set; } = true;

        /// <summary>
        /// Shown turns false only if both arguments are false, so the collecting test also pins
        /// down the arguments of this call.
        /// </summary>
        public override void OpenWayPoint(bool trucking, bool raycast) => Shown = trucking || raycast;
    }
}
