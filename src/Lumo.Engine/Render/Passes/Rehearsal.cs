namespace Lumo.Engine;

/// <summary>
/// Draws a material once where nobody sees it. Linking its program is not enough: drivers finish compiling only when
/// they know what it is drawn with and into.
/// </summary>
static class Rehearsal
{
    /// <summary>No power of two, like the real targets: a software driver tells the two kinds apart.</summary>
    const int Side = 24;

    const int Layer = 31;

    static readonly HashSet<string> Done = [];


    /// <summary>False if it was drawn before; programs live as long as the process.</summary>
    /// <param name="words">The switches that are on and the textures that are set.</param>
    public static bool Draw(string shader, string[] words)
    {
        if (!Done.Add($"{shader} {string.Join(' ', words)}")) return false;
        var (material, ground) = (new Material(shader), new Material("prop"));
        foreach (var word in words)
        {
            material.SetSwitch(word, true);
            material.SetTexture(word, Gpu.Blank);
        }

        var stage = new SceneObject("Rehearsal") { Layer = Layer };
        var thing = Mesh.Combine([(Shapes.Cube, Matrix4x4.Identity)]);
        thing.Parts = [thing.Parts[0] with { Things = [.. Enumerable.Repeat(1, thing.Triangles.Length / 3)] }];
        var scenery = stage.Add<MeshRenderer>();
        if ((material.Traits & Traits.Figure) != 0) stage.Add<SkinRenderer>().Show(Shapes.Cube, material);
        else scenery.Show(thing, material);
        stage.Add<MeshRenderer>().Show(Shapes.Cube, ground);
        Shoot(new SceneObject("Camera", stage.Node).Add<Camera>(), new(scenery.ModelId, 1));
        EngineObject.DestroyNow(stage);
        EngineObject.DestroyNow(material);
        EngineObject.DestroyNow(ground);
        EngineObject.DestroyNow(thing);
        return true;
    }

    static void Show(this MeshRenderer renderer, Mesh mesh, Material material) =>
        (renderer.Mesh, renderer.SharedMaterials) = (mesh, [material]);

    static void Show(this SkinRenderer renderer, Mesh mesh, Material material) =>
        (renderer.Mesh, renderer.SharedMaterials) = (mesh, [material]);

    /// <param name="thing">Dissolves in the last picture.</param>
    static void Shoot(Camera camera, Thing thing)
    {
        var target = new RenderTexture(Side, Side, TextureForm.Color8);
        (camera.Target, camera.Clear, camera.Layers) = (target, ClearKind.Color, 1u << Layer);
        camera.Node.Position = new Vector3(0, 0, -4);
        foreach (var (best, gone) in (ReadOnlySpan<(bool, float)>)[(false, 0), (true, 0), (false, 0.5f)])
        {
            camera.Sight.Hide(thing, gone);
            camera.Shot.Collect(target, best);
            ShotPainter.Paint(camera.Shot, target);
        }

        EngineObject.DestroyNow(target);
    }
}
