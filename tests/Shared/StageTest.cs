/*
 * Signs a user in and loads the default light before each test, then offers short ways to the
 * stage, its camera and the user's own avatar. Changes are followed by two frames where a test is
 * to see their result.
 */
using Lumo.App;
using Lumo.AssetBundles;
using Lumo.Character;
using Lumo.Interaction;
using static Lumo.CameraDirector;

namespace Lumo.Client.Tests;

/// <summary>A signed-in user on the default stage.</summary>
public abstract class StageTest : WardrobeTest
{
    readonly long _user;

    protected StageTest(bool graphics = false) : base(graphics)
    {
        _user = SignIn();
        Finish(Stage.LoadDefaultLight());
    }

    protected static BackgroundChangeControl Stage => BackgroundChangeControl.Instance;

    protected static CameraDirector Director => CameraDirector.Instance;

    protected static CameraController Controller => CameraManager.Instance.GetController()!;

    protected static Camera Lens => Controller.M_Camera;

    protected LumoCharaCon PutOwn(string outfit = TestAvatars.Default)
    {
        // Registers the avatar under the signed-in user's id, not under the default id 1 of Put.
        var avatar = TestAvatars.Put(_user, TestAvatars.Outfit(outfit));
        Frames(2);
        return avatar;
    }

    /// <summary>As a combination goes on with its next clip.</summary>
    protected static void GoOnWith(LumoCharaCon avatar, string slot, string pose)
    {
        var motion = Finish(AssetManager.Instance.LoadAssetAsync<InteractionAssetData>(pose, AssetLoadMode.Silent)).asset!;
        // The clip depends on the body type, so the avatar must be loaded already.
        var clip = motion.SingleClip(avatar.assetController!.GetBodyType());
        avatar.animationController!.PlayAnimator(slot, clip, fade: 0.05f, layer: 0, at: 0);
    }

    protected static void CutTo(CameraStatus view, bool keepPosition = false)
    {
        // A duration of 0 skips the camera's travel.
        Director.SetCameraStatus(view, 0, keepPosition);
        Frames(2);
    }
}
