/*
 * Exercises three components that change what a renderer shows: one swaps materials with the
 * chosen toggle, one brightens emission, one restores cloth bounds. Each test builds its scene in
 * code, runs frames so that the component can act, and then reads the renderer back.
 */
namespace Lumo.Client.Tests;

public class MaterialToolTests() : ClientTest(graphics: true)
{
    readonly SceneObject _host = new("host", rect: true);

    [Fact]
    public void Every_other_chosen_set_swaps_the_materials()
    {
        Material[] own = [new("prop")], others = [new("prop")];
        var renderer = new SceneObject("model").Add<MeshRenderer>();
        renderer.SharedMaterials = own;
        renderer.Add<SwapTex>().m_Materials = others;
        var chooser = _host.Add<ChangeMaterial>();
        var group = new SceneObject("sets", _host.Node).Add<ToggleGroup>();

        // The expectation alternates own, others, own, others. Each pass adds a toggle to the same
        // group and leaves the earlier ones there.
        foreach (var (set, expected) in new[] { ("TG_Classic", own), ("Neon", others), ("Ice", own), ("Ash", others) })
        {
            var toggle = new SceneObject(set, group.Node).Add<Toggle>();
            (toggle.Group, toggle.IsOn) = (group, true);
            chooser.getActiveTG();
            Frames(2);
            Assert.Same(expected[0], renderer.SharedMaterials[0]);
        }
    }

    [Fact]
    public void Only_the_objects_own_copy_of_a_named_material_glows()
    {
        Material lamp = new("prop") { Name = "lamp" }, wall = new("prop") { Name = "wall" };
        var dim = new Color(0.25f, 0, 0);
        lamp.SetColor("_EmissionColor", dim);
        wall.SetColor("_EmissionColor", dim);
        var renderer = _host.Add<MeshRenderer>();
        renderer.SharedMaterials = [lamp, wall];
        var helper = _host.Add<EmissionHelper>();
        (helper.materialNames, helper.emissionObjects, helper.emissionIntensity) = (["lamp"], [_host], 2);
        Frames(3);

        // The list holds the renderer's own copies of lamp and wall, then the shared lamp. Only
        // the first may change: 0.25 becomes 1, a factor of 4, or 2 squared for an intensity of 2.
        Material[] all = [.. renderer.Materials, lamp];
        Assert.Equal([1, 0.25f, 0.25f], all.Select(material => material.GetColor("_EmissionColor").R));
    }

    [Fact]
    public void A_cloth_gets_the_bounds_of_its_mesh_back_after_each_picture()
    {
        var skin = _host.Add<SkinRenderer>();
        skin.Mesh = new Mesh { Vertices = [default, Vector3.UnitX, Vector3.UnitY], Triangles = [0, 1, 2] };
        skin.Mesh.Apply();
        _host.Add<FixClothBounds>();
        var camera = new SceneObject("camera").Add<Camera>();
        Frames();
        // Spoils the bounds on purpose, so that the final equality can only come from the
        // restoring done around the render.
        skin.LocalBounds = new Bounds(Vector3.One, Vector3.Zero);
        camera.Render();
        Assert.Equal(skin.Mesh.Bounds, skin.LocalBounds);
    }
}
