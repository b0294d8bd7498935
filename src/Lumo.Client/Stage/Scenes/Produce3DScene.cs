namespace Lumo.App.Produce;

/// <summary>The root of every scene that can be the stage.</summary>
public partial class Produce3DScene : Component
{
    /// <summary>The scene's own set, which a backdrop replaces.</summary>
    public SceneObject? controllStage;

    /// <summary>What photos of the avatar alone leave out.</summary>
    public SceneObject? profilePhotoHide;

    /// <summary>Goes with the backdrop of the home screen.</summary>
    public SceneObject? homeSet;

    public Environment environment = new();
    public Fog fog = new();

    /// <param name="active">Whether it is shown.</param>
    /// <param name="size">As a share of its own.</param>
    public void SetStage(bool active, float size = 1)
    {
        if (controllStage.OrNull() is { } stage) (stage.Active, stage.Node.LocalScale) = (active, new(size));
    }

    public void SetPhotoStage(bool active) => profilePhotoHide.OrNull()?.Active = active;

    public void SetSkybox()
    {
        if (environment.skyboxMaterial) Atmosphere.Sky = environment.skyboxMaterial;
    }

    /// <summary>A scene without fog leaves that of the scene before.</summary>
    public void SetFog()
    {
        if (!fog.fog) return;
        (Atmosphere.Fog, Atmosphere.FogColor) = (true, fog.color);
        (Atmosphere.FogStart, Atmosphere.FogEnd) = (fog.start, fog.end);
        (Atmosphere.HaloStrength, Atmosphere.FlareFade) = (Maths.Clamp01(fog.haloStrength), fog.flareFadeSpeed);
    }

    public class Environment
    {
        public Material? skyboxMaterial;
    }

    public class Fog
    {
        public bool fog;
        public Color color = new(0.5f, 0.5f, 0.5f);
        public float start, end = 300, haloStrength = 0.5f, flareFadeSpeed = 3;
    }
}
