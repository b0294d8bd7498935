using System.Text.Json.Nodes;
using Gltf = SharpGLTF.Schema2;

namespace Lumo.Engine.Tests.Render;

public class ModelTests : StageTest
{
    [Fact]
    public void A_model_is_mirrored_and_keeps_its_front_bones_shapes_and_materials()
    {
        var skin = EngineObject.Copy(new ModelFile("flag", Flag()).MakeTemplate()).InChildren<SkinRenderer>()!;
        Assert.Equal(new Vector3(-1, 0, 0), skin.Bones[0]!.LocalPosition);
        Assert.Equal(("line", "MatCfBrow", 0),
            (skin.SharedMaterials[0].Shader, skin.SharedMaterials[0].Name, skin.Mesh!.ShapeIndex("Rise")));
        Near(Red, At(-1.2f, 0.2f));
        Near(Blue, At(1.2f, 0.2f));

        skin.SetShape(0, 100);
        Near(Blue, At(-1.2f, 0.2f));
        Near(Red, At(-1.2f, 1.2f));

        var other = new SceneObject("Other").Node;
        other.LocalScale = new Vector3(2, 1, 1);
        skin.SetShape(0, 0);
        skin.Bones = [other];
        Near(Red, At(-1.4f, 0.1f));
        Near(Red, At(-0.1f, 0.1f));

        EngineObject.DestroyNow(other.Object);
        skin.RootBone!.LocalPosition = new Vector3(1, -1, 0);
        Near(Red, At(0.8f, -0.8f));
    }

    [Fact]
    public void A_model_loads_as_an_asset_and_draws_its_coarser_lists_when_far()
    {
        var resources = Directory.CreateDirectory(Path.Combine(Options.Content, "resources"));
        File.WriteAllBytes(Path.Combine(resources.FullName, "flag.glb"), Flag());
        var flag = EngineObject.Copy(Finish(Assets.LoadAsync<SceneObject>("flag"))!);
        var group = flag.Add<CullGroup>();
        group.Radius = 3;
        Near(Red, At(-1.2f, 0.2f));
        group.Height = 0.01f;
        Near(Blue, At(-1.2f, 0.2f));
        Assert.Equal(2, group.Level);
    }

    /// <summary>
    /// A red triangle on one bone at x = 1, facing -z, with a shape that lifts it; not drawn at the far levels.
    /// </summary>
    static byte[] Flag()
    {
        var model = Gltf.ModelRoot.CreateModel();
        var material = model.CreateMaterial("MatCfBrow");
        material.Extras = new JsonObject { ["_Color"] = "#FF0000" };
        var mesh = model.CreateMesh("Flag");
        mesh.Extras = new JsonObject { ["targetNames"] = new JsonArray("Rise") };
        var part = mesh.CreatePrimitive();
        (part.Material, part.Extras) = (material, new JsonObject { ["coarse"] = new JsonArray(-1, -1) });
        part.SetVertexAccessor(
            "POSITION", Data<Vector3>([new(1, 0, 0), new(1, 1, 0), new(2, 0, 0)], Gltf.DimensionType.VEC3));
        part.SetVertexAccessor(
            "JOINTS_0", Data<uint>([0, 0, 0], Gltf.DimensionType.VEC4, Gltf.EncodingType.UNSIGNED_BYTE));
        part.SetVertexAccessor(
            "WEIGHTS_0", Data([Vector4.UnitX, Vector4.UnitX, Vector4.UnitX], Gltf.DimensionType.VEC4));
        part.SetMorphTargetAccessors(0, new Dictionary<string, Gltf.Accessor>
        {
            ["POSITION"] = Data([Vector3.UnitY, Vector3.UnitY, Vector3.UnitY], Gltf.DimensionType.VEC3)
        });

        var root = model.UseScene(0).CreateNode("Root");
        var (bone, shown) = (root.CreateNode("Bone"), root.CreateNode("Flag"));
        bone.LocalMatrix = Matrix4x4.CreateTranslation(1, 0, 0);
        (shown.Mesh, shown.Skin) = (mesh, model.CreateSkin());
        shown.Skin.BindJoints([(bone, Matrix4x4.CreateTranslation(-1, 0, 0))]);
        shown.Skin.Skeleton = root;
        return [.. model.WriteGLB(new Gltf.WriteSettings { Validation = SharpGLTF.Validation.ValidationMode.Skip })];

        Gltf.Accessor Data<T>(T[] values, Gltf.DimensionType size,
            Gltf.EncodingType encoding = Gltf.EncodingType.FLOAT) where T : unmanaged
        {
            var accessor = model.CreateAccessor();
            var view =
                model.UseBufferView(System.Runtime.InteropServices.MemoryMarshal.AsBytes(values.AsSpan()).ToArray());
            accessor.SetData(view, 0, values.Length, new SharpGLTF.Memory.AttributeFormat(size, encoding));
            return accessor;
        }
    }
}
