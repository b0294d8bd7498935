using Lumo.AssetBundles;
using Lumo.Character;
using Lumo.Interaction;

namespace Lumo.Client.Tests;

/// <summary>The own avatar on the square above the harbour, with the stick of the world screen.</summary>
public class WalkingTests : StageTest
{
    readonly LumoCharaCon _own;

    public WalkingTests()
    {
        var map = Finish(AssetManager.Instance.LoadAssetAsync<EngineObject>("map_plaza", AssetLoadMode.Silent)).asset;
        Assert.True(Finish(Stage.SetScene("map_plaza", map)));
        Frames(2);
        Finish(NavMeshBuilderManager.instance!.Building);
        _own = PutOwn(TestAvatars.Starters[2]);
        _own.movementController!.SetPositionAndRotation(new(0, 0.03f, -11), Vector3.Zero, true);
        LumoPhysics.Instance.UsePhysics = true;
        _own.behaviorController!.WorldMode(true);
        _own.movementController.SyncMovement(true);
        var stick = Show("UIParts/StickPad");
        (stick.Rect.AnchorMin, stick.Rect.AnchorMax) = (Vector2.Zero, Vector2.Zero);
        stick.Rect.AnchoredPosition = new(200, 350);
        Advance(0.5);
    }

    Vector3 Place => _own.Node.Position;

    [Fact]
    public void Tour()
    {
        Input.Hold(Key.S, true);
        for (var i = 0; i < 8; i++)
        {
            Advance(0.5);
            Picture($"up-{i}");
            Console.WriteLine($"{Place} {_own.movementController!.Motor.Velocity.Length():0.00}");
        }

        Input.Hold(Key.S, false);
        Advance(1.5);
        Picture("up-8");
        var side = new SceneObject("Side").Add<Camera>();
        (side.Fov, side.Target) = (30, new RenderTexture(600, 600, default));
        void Shot(string name, Vector3 at, Vector3 from)
        {
            side.Node.Position = at + from; side.Node.LookAt(at); side.Render();
            File.WriteAllBytes(Path.Combine(PictureFolder!, name + ".png"), side.Target.Read(0, 0, 600, 600).ToPng());
        }

        _own.movementController!.SetPositionAndRotation(new(-22, 0.03f, 13), Vector3.Zero, true);
        Director.CM_WorldCamHelper!.SetCameraAngle(0);
        Advance(0.3);
        Input.Hold(Key.W, true);
        for (var i = 0; i < 10; i++)
        {
            Advance(0.3);
            Picture($"down-{i}");
            Shot($"side-{i}", Place + Vector3.UnitY * 0.5f, new(3.5f, 0.3f, 0));
            Console.WriteLine($"{Place} {_own.movementController!.Motor.Velocity.Length():0.00}");
        }
        Input.Hold(Key.W, false);
        Advance(1.5);
        _own.movementController!.SetPositionAndRotation(new(-22, -1.5f, 17.5f), new Vector3(0,90,0), true);
        Advance(1.5);
        Picture("rest");
        Shot("rest-side", Place + Vector3.UnitY * 0.5f, new(3.5f, 0.3f, 0));
        Shot("rest-front", Place + Vector3.UnitY * 0.5f, new(0, 0.3f, 3.5f));
    }
}
