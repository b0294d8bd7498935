using Lumo.App;
using Lumo.Character;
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
        var avatar = TestAvatars.Put(_user, TestAvatars.Outfit(outfit));
        Frames(2);
        return avatar;
    }

    protected static void CutTo(CameraStatus view, bool keepPosition = false)
    {
        Director.SetCameraStatus(view, 0, keepPosition);
        Frames(2);
    }
}
