/*
 * Covers what the user switches on around a selfie: face capture, selfie mode, the microphone, and
 * the camera shots led by the tilt of the device. Each test starts from the avatar, light, camera
 * and local room set up in the constructor. The panel tests press buttons got from ShowSwitches or
 * from the panel itself, let time pass and then look at the status, the lens and the avatar. The
 * camera tests play a shot and measure where the lens stands, where it looks and where the head
 * falls in the picture. Several of them also check that leaving the mode brings back what was
 * there before.
 */
using Lumo.App;
using Lumo.App.Data;
using Lumo.Character;
using static Lumo.CameraDirector;

namespace Lumo.Client.Tests;

public class SelfieTests : StageTest
{
    readonly LumoCharaCon _avatar;

    public SelfieTests()
    {
        _avatar = PutOwn(TestAvatars.Starters[2]);
        Stage.ChangeDefaultLightRole();
        CutTo(CameraStatus.Produce);
        TestRoom.Be(RoomMode.local);
    }

    static ProduceStatusController Status => ProduceStatusController.Instance;

    [Fact]
    public void A_drag_tilts_the_device_and_the_way_to_the_shutter_does_not()
    {
        Sensors.StartGyro();
        var upright = Sensors.Attitude;
        // Moving the pointer without a touch must leave the attitude alone; only the drag from
        // Began to Ended below may change it.
        Input.Hover(new(540, 200));
        Frames(2);
        Assert.Equal(upright, Sensors.Attitude);
        Input.Feed(TouchPhase.Began, new(540, 1000));
        Input.Feed(TouchPhase.Moved, new(740, 1000));
        Input.Feed(TouchPhase.Ended, new(740, 1000));
        Frames(4);
        var tilted = Sensors.Attitude;
        Assert.NotEqual(upright, tilted);
        Input.Hover(new(540, 200));
        Frames(2);
        Assert.Equal(tilted, Sensors.Attitude);
        // Starting the gyro again sets the attitude back to upright, so a tilt does not carry
        // over.
        Sensors.StartGyro();
        Assert.Equal(upright, Sensors.Attitude);
    }

    [Fact]
    public void A_selfie_shows_the_face_and_then_everything_is_as_before()
    {
        // Gives the camera an action of its own, so that its return after the selfie can be
        // checked at the end.
        Assert.True(Finish(Controller.SetNewAction("shot_push")));
        var (panel, shot, action) = ShowSwitches();
        Assert.False(panel.selfieButton!.IsShowing);
        Press(panel.facecatchButton, 2);
        Assert.True(Status.UseFaceCatch && panel.IsOn);
        Assert.True(panel.selfieButton.IsShowing);
        Assert.Equal(Vector3.One, panel.selfieButton.bigHeadButton.Node.LocalScale);

        // The place is kept to compare it after the selfie. The view loses its height, so that
        // only the heading is compared and the selfie camera may look up or down.
        var (place, view) = (_avatar.Node.Position, Lens.Node.Forward with { Y = 0 });
        Press(panel.selfieButton.bigHeadButton, 2);
        Assert.True(ProduceSelfieButton.selfieMode());
        Assert.False(shot.Object.Active || action.Object.Active);
        var head = _avatar.assetController!.bodyBoneMap["AccNode_HeadMiddle"].Position;
        Assert.InRange(Vector3.Distance(Lens.Node.Position, head), 0.4f, 1.7f);
        // Viewport positions run from 0 to 1 across the picture, so these bands hold the head near
        // the middle with some room for its movement.
        Assert.InRange(Lens.ToViewport(head).X, 0.35f, 0.65f);
        Assert.InRange(Lens.ToViewport(head).Y, 0.35f, 0.75f);
        Assert.InRange(Maths.Angle(_avatar.Node.Forward, Lens.Node.Position - head), 0, 25);
        Assert.InRange(Maths.Angle(view, Lens.Node.Forward with { Y = 0 }), 0, 25);
        Assert.True(Lens.MirrorFaces);
        Picture("selfie");

        // Without face capture there is no selfie.
        Press(panel.facecatchButton, 3);
        Assert.False(ProduceSelfieButton.selfieMode() || Lens.MirrorFaces || panel.selfieButton.IsShowing);
        Assert.True(shot.Object.Active && action.Object.Active);
        Assert.Equal(Vector3.One, shot.Node.LocalScale);
        // The former shot comes back some time after the mode has ended, so this waits for it and
        // does not check at once.
        Until(() => Controller.CurrentCameraAnim == "shot_push");
        Assert.Equal(place, _avatar.Node.Position);
        Assert.False(SceneObject.Find(FaceCatchDataSource.SelfieRig));
    }

    [Fact]
    public void A_combination_of_motions_goes_on_after_a_selfie()
    {
        var motions = _avatar.animationController!;
        var combination = new Combination(motions);
        Finish(combination.PlayAgain());
        Advance(0.5);
        var (panel, _, _) = ShowSwitches();
        Press(panel.facecatchButton, 2);
        Press(panel.selfieButton!.bigHeadButton, 2);
        // Entering the mode takes the combination off the controller. The second press leaves the
        // mode and must bring back the same object, which happens through its PlayAgain.
        Assert.Null(motions.Combination);
        Press(panel.selfieButton.bigHeadButton, 2);
        Assert.Same(combination, motions.Combination);
    }

    [Theory]
    [InlineData("denied", "")]
    [InlineData("never", "Allow the camera in your system settings first")]
    public void Without_leave_nothing_is_captured(string answer, string message)
    {
        // The answer has to be stored before the button is pressed, because the press is what asks
        // for the permission.
        Settings.Set("permission.android.permission.CAMERA", answer);
        var (panel, _, _) = ShowSwitches();
        Press(panel.facecatchButton, 1);
        Assert.False(panel.IsOn || Status.UseFaceCatch);
        // The button must work again after a refusal, so that the user can try once more.
        Assert.True(panel.facecatchButton.Interactable);
        if (message != "") Play($"wait text \"{message}\"");
    }

    [Fact]
    public void The_microphone_follows_its_switch_and_the_mode()
    {
        new MadeUpMicrophone(Options).PlugIn();
        var heard = new List<bool>();
        Status.onMicrophoneChange += heard.Add;
        var panel = Show("UIPanels/ProduceSinglePanel").InChildren<ProduceMicrophoneButton>()!;
        Frames(2);
        Press(panel.microphoneButton, 0.5);
        Assert.True(Status.UseMicrophone && panel.checkOn.Object.Active);
        Press(panel.microphoneButton, 0.5);
        Assert.False(Status.UseMicrophone || panel.checkOn.Object.Active);
        // One call for each change and in that order; a repeated or missing call would alter the
        // list.
        Assert.Equal([true, false], heard);
    }

    [Fact]
    public void The_arm_holds_the_camera_before_the_face()
    {
        // The shot is built by hand and played directly, without loading it by name as
        // SetNewAction does.
        var selfie = new SceneObject("shot", App.App.Instance.assetLoadRoot).Add<CameraAnimationSelfie>();
        CutTo(CameraStatus.Free);
        Controller.PlayAnimation(selfie, "arm");
        Assert.True(Finish(LumoFaceCaptureBridge.Instance.StartFaceCatch()));
        Advance(3);
        var head = _avatar.assetController!.bodyBoneMap["AccNode_HeadMiddle"].Position;
        Assert.Equal(0.5f, selfie.armLength, 0.05f);
        Assert.InRange(Vector3.Distance(Lens.Node.Position, head), 0.35f, 0.65f);
        Assert.InRange(Maths.Angle(Lens.Node.Forward, head - Lens.Node.Position), 0, 15);
        Picture("selfie-arm");

        // Read before the shot is cleared, since clearing puts the lens back from 60 to 48.
        var fov = Lens.Fov;
        Controller.ClearCameraActions();
        Frames(2);
        Assert.Equal((60, 48), (fov, Lens.Fov));
        Assert.False(SceneObject.Find("ArmRig") || Lens.MirrorFaces);
        // Angles are brought to within half a turn: 370 becomes 10 and -270 becomes 90, while 180
        // stays positive.
        Assert.Equal(new(180, 10, 90), CameraAnimationSelfie.GetSignedAngels(new(180, 370, -270)));
    }

    [Fact]
    public void The_arm_goes_along_with_the_head()
    {
        var head = _avatar.assetController!.bodyBoneMap["AccNode_HeadMiddle"];
        Assert.True(Finish(Controller.SetNewAction("shot_arm")));
        // The two poses put the head at different heights; a camera that stayed where it was would
        // lose it from the band.
        foreach (var pose in new[] { "pose_knees", "pose_casual" })
        {
            Assert.True(Finish(_avatar.animationController!.SetAnimation(pose, silent: true)));
            Advance(1);
            Assert.InRange(Lens.ToViewport(head.Position).Y, 0.4f, 0.8f);
        }

        Assert.True(Finish(_avatar.animationController!.SetAnimation("dance_step", silent: true)));
        // Eight seconds of dancing, looked at every tenth of a second, so that a short lag of the
        // camera behind the head is noticed too.
        for (var tenth = 0; tenth < 80; tenth++)
        {
            Advance(0.1);
            Assert.InRange(Lens.ToViewport(head.Position).X, 0.3f, 0.7f);
        }

        // Also in every picture in which one clip of a combination fades into the next.
        foreach (var (slot, pose) in new[] { ("Clip2", "pose_knees"), ("Clip3", "pose_casual") })
        {
            GoOnWith(_avatar, slot, pose);
            for (var frame = 0; frame < 20; frame++)
            {
                Frames();
                Assert.InRange(Lens.ToViewport(head.Position).Y, 0.4f, 0.8f);
            }
        }
    }

    [Theory]
    [InlineData("shot_arm", 60)]
    [InlineData("shot_tilt", 48)]
    public void The_cameras_that_the_device_leads_are_among_the_shots(string shot, float fov)
    {
        // The avatar is turned away from the default direction, so a shot that ignores its heading
        // fails the check of the angle below.
        _avatar.Node.Angles = new(0, 70, 0);
        Assert.True(Finish(Controller.SetNewAction("shot_push")));
        Assert.True(Finish(Controller.SetNewAction(shot)));
        Advance(2);
        var head = Lens.ToViewport(_avatar.assetController!.bodyBoneMap["AccNode_HeadMiddle"].Position);
        Assert.InRange(head.X, 0.4f, 0.6f);
        Assert.InRange(head.Y, 0.4f, 0.8f);
        // The lens has to look against the avatar's forward direction, that is, into its face.
        Assert.InRange(Maths.Angle(_avatar.Node.Forward, -Lens.Node.Forward), 0, 20);
        Assert.Equal((shot, fov, true), (Controller.CurrentCameraAnim, Lens.Fov, Lens.MirrorFaces));
        // A value set by the user wins over the one the shot brought along and must not be
        // overwritten while the shot goes on.
        Controller.SetCameraFOV(70);
        Advance(0.1);
        Assert.Equal(70, Lens.Fov);

        Assert.True(Finish(Controller.SetNewAction("")));
        Advance(0.5);
        Assert.Equal((CameraStatus.Produce, false), (Director._status, Lens.MirrorFaces));
        // The free camera must not keep the 70 set above, or later shots would start with it.
        Assert.Equal(48, Director.GetCineCamera(CameraStatus.Free)!.Fov);
    }

    /// <summary>
    /// The pairs fit a limit of 60 degrees to either side of zero. 310 is -50 and stays; 100 goes
    /// back to 60; 200 is -160 and goes to 300, which is -60. Exactly 180 comes back unchanged.
    /// </summary>
    [Theory]
    [InlineData(200, 300)]
    [InlineData(100, 60)]
    [InlineData(180, 180)]
    [InlineData(310, 310)]
    public void A_camera_led_by_the_device_goes_round_no_further_than_the_limit(float turned, float kept) =>
        Assert.Equal(kept, CameraAnimationGyro.Limit(turned));

    [Fact]
    public void A_camera_led_by_the_device_looks_at_the_avatar_in_a_mirror()
    {
        var gyro = new SceneObject("shot", App.App.Instance.assetLoadRoot).Add<CameraAnimationGyro>();
        // The slider length is the distance between the lens and the point one unit above the
        // avatar's position, as measured below.
        gyro.sliderLength = 4;
        Controller.PlayAnimation(gyro, "gyro");
        Advance(2);
        var middle = _avatar.Node.Position + Vector3.UnitY;
        Assert.Equal(4, Vector3.Distance(Lens.Node.Position, middle), 0.01f);
        Assert.InRange(Maths.Angle(Lens.Node.Forward, middle - Lens.Node.Position), 0, 1);
        Assert.True(Lens.MirrorFaces);
        Picture("gyro");
        Controller.ClearCameraActions();
        Frames(2);
        Assert.False(Lens.MirrorFaces || Sensors.GyroOn);
    }

    /// <summary>
    /// Shows the panel and hands its camera and action buttons to Init. These are the buttons that
    /// the face switch hides during a selfie and shows again afterwards, so tests get them back to
    /// check this.
    /// </summary>
    static (ProduceFaceCatchButton Face, Button Shot, Button Action) ShowSwitches()
    {
        var panel = Show("UIPanels/ProduceSinglePanel");
        var face = panel.InChildren<ProduceFaceCatchButton>()!;
        var buttons = new List<Button>();
        panel.AllInChildren(buttons);
        var shot = buttons.Find(button => button.Name == "cameraButton")!;
        var action = buttons.Find(button => button.Name == "actionButton")!;
        face.Init([shot, action]);
        Frames(2);
        return (face, shot, action);
    }

    /// <summary>
    /// Raises the click directly, without pointer input, and then lets time pass, because what a
    /// press sets off may take a while to finish.
    /// </summary>
    static void Press(Button button, double seconds)
    {
        button.Clicked.Invoke();
        Advance(seconds);
    }

    /// <summary>
    /// The least a combination needs to be resumed: a single entry without a clip. PlayAgain
    /// registers this object with the controller, which lets the test recognise it by reference.
    /// </summary>
    sealed class Combination(CharacterAnimationController motions) : IClipCombination
    {
        public IReadOnlyList<ClipData> Entries { get; } = [new(0, "", 0, 0) { m_cropClipRemainTime = 1 }];

        public AnimClip? ClipOf(ClipData entry) => null;

        public void OnEnded()
        {
        }

        public Task PlayAgain()
        {
            motions.InitCropClipData(this);
            return Task.CompletedTask;
        }
    }
}
