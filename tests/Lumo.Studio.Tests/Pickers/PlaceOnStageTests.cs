/*
 * Checks where the avatar stands while it walks, is nudged by arrows, meets furniture or leaves
 * the stage. The constructor only signs in; each test starts the app itself, so that settings can
 * be made before. The tests then open the motion picker and one of its popups by taps, and read
 * Place and FootHeight, which ask the current controller each time.
 */
using Lumo.App;
using Lumo.AssetBundles;
using Lumo.Character;

namespace Lumo.Client.Tests;

/// <summary>Somebody who shoots alone moves the own avatar over the stage.</summary>
public class PlaceOnStageTests : AppTest
{
    public PlaceOnStageTests() => HaveSignedIn();

    static CharacterMovementController Avatar => CharacterManager.Instance.GetController()!.movementController!;

    static Vector3 Place => Avatar.Node.Position;

    /// <summary>
    /// The height of a foot bone, not of the avatar's node: the feet are placed by a solver of
    /// their own and could stay on the floor when the node rises.
    /// </summary>
    static float FootHeight => CharacterManager.Instance.GetController()!.assetController!.GetGrounder()!
        .Solver!.Bones.Feet[0]!.Position.Y;

    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void The_avatar_walks_is_nudged_and_put_back(string language)
    {
        Settings.Set("region", "oversea");
        Settings.Set("language", language);
        StartApp();
        Reach(ScreenName.MainPanel);
        Play($"tap makePhotoButton\nwait ProduceSinglePanel\ntap actionButton\nwait cell2\nwait 0.5\npicture place-{language}-1");

        Play($"tap movementButton\nwait MovementPopupPanel\nwait 0.5\npicture place-{language}-2\nkey d for 1\nwait 1\npicture place-{language}-3");
        // Walking must lead away from the middle but keep to the floor.
        Assert.True(Place.Length() > 0.5f && Math.Abs(Place.Y) < 0.05f, $"{Place}");
        Play("key back\nwait gone MovementPopupPanel\nwait MotionPanel/backButton");

        var standing = FootHeight;
        Play($"tap locationButton\nwait LocationPopupPanel\nhold yPositiveBtn 0.5\nhold yRotate 0.5\npicture place-{language}-4");
        Assert.True(Place.Y > 0.1f && Avatar.Node.Angles.Y != 0, $"{Place}");
        // With physics on, the avatar would not be left hanging where the arrows put it.
        Assert.False(Avatar.UsePhysics);
        Assert.True(FootHeight > standing + 0.1f, "The feet come along.");
        Play("drag 540 1200 by 500 0\nwait 0.5");
        var place = Place;
        Play("hold xPositiveBtn 0.5");
        // Measured along the camera's right and not along X, so it holds from whichever side the
        // stage is seen.
        Assert.True(Vector3.Dot(Place - place, Camera.Main!.Node.Right) > 0.1f, "The arrow to the right leads to the right.");
        Play($"tap resetButton\nwait 0.3\npicture place-{language}-5\nkey back\nwait gone LocationPopupPanel\nwait 0.5\npicture place-{language}-6");
        Assert.True(Place.Length() < 0.01f, $"{Place}");
    }

    [Fact]
    public void A_shot_goes_on_after_a_walk()
    {
        StartApp();
        Reach(ScreenName.MainPanel);
        Play("tap makePhotoButton\nwait ProduceSinglePanel\ntap cameraButton\nwait cell2\ntap cell2");
        var stage = CameraManager.Instance.GetController()!;
        Until(() => stage.HasAnimation);
        // The very animation is kept, to tell a shot that goes on from another one that begins.
        var shot = stage.CurrentCameraAnim;
        Play("tap ShotPanel/backButton\nwait gone ShotPanel\ntap actionButton\nwait cell2\ntap movementButton\nwait MovementPopupPanel");
        Assert.False(stage.HasAnimation);
        Play("key back\nwait gone MovementPopupPanel");
        Until(() => stage.CurrentCameraAnim == shot);
    }

    [Fact]
    public void A_bed_stops_who_walks_and_lets_out_who_was_put_into_it()
    {
        // The edge of the bed on the X axis. In this view the key d leads towards smaller X and a
        // towards larger.
        const float Side = -1.8f;
        StartApp();
        Reach(ScreenName.MainPanel);
        Play("tap makePhotoButton\nwait ProduceSinglePanel\ntap actionButton\nwait cell2\ntap movementButton\nwait MovementPopupPanel");
        Assert.True(Finish(BackgroundChangeControl.Instance.SetNewScene(
            new() { assetAddress = "stage_room", assetType = 9 }, AssetLoadMode.Silent)));
        Avatar.SetPosition(new(0, 0, -1.1f), atOnce: true);
        Play("key d for 2");
        // Starting from 0, the avatar must come up to the edge, between -1.8 and -1.4, but not
        // past it.
        Assert.InRange(Place.X, Side, Side + 0.4f);

        // Put 0.7 beyond the edge, inside the bed, where a collision that blocks every way would
        // hold it fast.
        Avatar.SetPosition(new(-2.5f, 0, -1.1f), atOnce: true);
        Play("key a for 1.5");
        Assert.True(Place.X > Side, $"{Place}");

        // A sofa stands before the corner beyond, and would hide half of the avatar.
        Avatar.SetPosition(new(0, 0, 1.1f), atOnce: true);
        Play("key d for 2");
        // On this line no bed is in the way, so the same walk gets past -1.8. This proves that the
        // bed stopped the first one, and not the length of the walk.
        Assert.InRange(Place.X, -2.4f, Side);
    }

    [Fact]
    public void Whoever_walks_off_the_stage_stands_on_it_again()
    {
        StartApp();
        Reach(ScreenName.MainPanel);
        Play("tap makePhotoButton\nwait ProduceSinglePanel\ntap actionButton\nwait cell2\ntap movementButton\nwait MovementPopupPanel\nwait 0.5");
        Avatar.SwitchPhysics(true);
        // Far outside the stage; with physics on, the avatar has to be brought back to the middle
        // by itself.
        Avatar.SetPosition(new(30, 0, 0), true);
        Until(() => Place.Length() < 0.1f);
    }
}
