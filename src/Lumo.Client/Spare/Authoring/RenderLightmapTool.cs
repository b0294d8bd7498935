namespace Lumo.App.Tool;

/// <summary>Where one renderer lies in the baked lighting.</summary>
public class RendererData
{
    public string objectPath = "";
    public int lightmapIndex;
    public Vector4 lightmapScale;
}

/// <summary>
/// On the space key, writes the lightmap places of the renderers below it into the data folder, named after the scene.
/// </summary>
public class RenderLightmapTool : Component
{
    protected override void OnFrame()
    {
        if (!Input.KeyUp(Key.Space)) return;
        List<Renderer> renderers = [];
        AllInChildren(renderers);
        var places = renderers.ConvertAll(renderer => new RendererData
        {
            objectPath = string.Join('/', renderer.Object.Path.Split('/')[1..]),
            lightmapIndex = renderer.LightmapIndex,
            lightmapScale = renderer.LightmapArea
        });

        foreach (var place in places) EngineLog.Info(place.objectPath);
        SafeFile.Write(Path.Combine(Folders.Data, $"{Scenes.Active.Name}_lightMap.txt"), JsonText.Write(places));
    }
}
