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
        if ((material.Traits & Traits.Figure) != 0) stage.Add<SkinRenderer>().Show(Shapes.Cube, material);
        else stage.Add<MeshRenderer>().Show(Shapes.Cube, material);
        stage.Add<MeshRenderer>().Show(Shapes.Cube, ground);
        Shoot(new SceneObject("Camera", stage.Node).Add<Camera>());
        EngineObject.DestroyNow(stage);
        EngineObject.DestroyNow(material);
        EngineObject.DestroyNow(ground);
        return true;
    }

    static void Show(this MeshRenderer renderer, Mesh mesh, Material material) =>
        (renderer.Mesh, renderer.SharedMaterials) = (mesh, [material]);

    static void Show(this SkinRenderer renderer, Mesh mesh, Material material) =>
        (renderer.Mesh, renderer.SharedMaterials) = (mesh, [material]);

    static void Shoot(Camera camera)
    {
        var target = new RenderTexture(Side, Side, TextureForm.Color8);
        (camera.Target, camera.Clear, camera.Layers) = (target, ClearKind.Color, 1u << Layer);
        foreach (var (distance, best) in (ReadOnlySpan<(float, bool)>)[(3, false), (3, true), (0.5f, false)])
        {
            camera.Node.Position = new Vector3(0, 0, -1 - distance);
            camera.Shot.Collect(target, best);
            ShotPainter.Paint(camera.Shot, target);
        }

        EngineObject.DestroyNow(target);
    }
}
