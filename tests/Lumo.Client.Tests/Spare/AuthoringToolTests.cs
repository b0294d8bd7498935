/*
 * Tries out authoring components on small scenes built by hand. Each test adds its tool to the
 * shared _figure, sets it off by a method call, a key press or just by running frames, and then
 * checks the scene, the mesh or the written file. What a tool reads, such as settings, bones or
 * source nodes, has to be in place before it is set off.
 */
using Lumo.App.Tool;

namespace Lumo.Client.Tests;

public class AuthoringToolTests : ClientTest
{
    readonly SceneObject _figure = new("figure");

    [Fact]
    public void Every_clip_of_the_folder_gets_a_shot()
    {
        // The text file must be passed over, and the shots are named after the clips without their
        // extension.
        foreach (var name in new[] { "pan.anim", "zoom.anim", "notes.txt" }) Folder.Write($"clips/{name}", "");
        Settings.Set("authoring.clips", Folder["clips"]);
        _figure.Add<CreateClipTemplates>();
        Frames();

        var shots = SceneObject.AllActive().Where(obj => obj.Get<CameraAnimationBase>() != null);
        Assert.Equal(["pan", "zoom"], shots.Select(shot => shot.Name).Order());
    }

    [Fact]
    public void Only_the_named_bones_gain_weight_and_destroyed_ones_are_dropped()
    {
        var skin = _figure.Add<SkinRenderer>();
        skin.Bones = [Child(_figure, "spine").Node, Child(_figure, "bust_L").Node, Child(_figure, "bust_R").Node];
        var weights = new BoneWeights { A = 0, B = 1, C = 2, WeightA = 0.5f, WeightB = 0.25f, WeightC = 0.25f };
        skin.Mesh = new Mesh { Vertices = [default], Weights = [weights] };
        // Leaves a dead entry in Bones, which the weight tool has to step over and CheckAndFix has
        // to remove.
        EngineObject.DestroyNow(skin.Bones[2]!.Object);

        var tool = _figure.Add<MeshWeightUtility>();
        tool.weightDelta = 0.25f;
        tool.UpdateMeshWeight();
        tool.targetBoneNameContains = "";
        tool.UpdateMeshWeight();
        // Only bust_L gains: 0.25 + 0.25 = 0.5. The spine doesn't match, bust_R is destroyed, and
        // the second run must add nothing. The other weights aren't scaled down, so the sum is now
        // 1.25.
        Assert.Equal(weights with { WeightB = 0.5f }, skin.Mesh.Weights[0]);

        _figure.Add<FixSkinnedMeshInvalidBones>().CheckAndFix();
        Assert.Equal(["spine", "bust_L"], skin.Bones.Select(bone => bone!.Name));
    }

    [Fact]
    public void Colliders_go_only_to_hit_nodes_that_lack_one()
    {
        var source = new SceneObject("source");
        // Just hit_head is copied: hit_arm has a collider already, hit_tail has no counterpart in
        // the figure, and neck isn't a hit node. Hence the "1" in the expected log line.
        foreach (var name in new[] { "hit_head", "hit_arm", "hit_tail", "neck" })
        {
            var collider = Child(source, name).Add<SpringCollider>();
            (collider.Center, collider.Radius, collider.Height) = (Vector3.One, 2, 3);
        }

        var head = Child(_figure, "hit_head");
        var neck = Child(_figure, "neck");
        var ownCollider = Child(_figure, "hit_arm").Add<SpringCollider>();
        var tool = _figure.Add<TransferCollidersInTemplate>();
        tool.source = source;
        tool.Execute();

        var copy = head.Get<SpringCollider>()!;
        Assert.Equal((Vector3.One, 2f, 3f), (copy.Center, copy.Radius, copy.Height));
        // Still zero, so the figure's own collider wasn't overwritten with the source's height of
        // 3.
        Assert.Equal(0, ownCollider.Height);
        Assert.Null(neck.Get<SpringCollider>());
        ExpectLogged("Transfered 1 ");
    }

    [Fact]
    public void The_space_key_writes_lightmap_places_without_the_topmost_name()
    {
        var wall = Child(Child(_figure, "room"), "wall").Add<MeshRenderer>();
        (wall.LightmapIndex, wall.LightmapArea) = (2, new Vector4(1, 2, 3, 4));
        _figure.Add<RenderLightmapTool>();
        Input.Press(Key.Space);
        Frames(3);

        var file = Assert.Single(Directory.GetFiles(Folders.Data, "*_lightMap.txt"));
        var place = Assert.Single(JsonText.Read<List<RendererData>>(File.ReadAllText(file))!);
        // The full path would be figure/room/wall; the topmost name is left out.
        Assert.Equal(("room/wall", 2, wall.LightmapArea), (place.objectPath, place.lightmapIndex, place.lightmapScale));
    }

    static SceneObject Child(SceneObject parent, string name) => new(name, parent.Node);
}
