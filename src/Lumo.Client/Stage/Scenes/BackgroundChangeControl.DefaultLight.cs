using Lumo.App.Produce;
using Lumo.App.UI;

namespace Lumo.App;

// The default stage: its scene, and the backdrops of its two modes.
public partial class BackgroundChangeControl
{
    public const string DEFAULT_LIGHT = "DefaultLight", MAIN_SCENE = "Demo";

    const float FadeSeconds = 0.5f;

    readonly RawImage _defaultLightRawImage = BackdropOf("DefautLightBGCanvas");
    readonly RawImage _defaultLightRawImagePost = BackdropOf("DefautLightBGCanvasPost");
    bool _loadLight;

    /// <summary>None while it is not loaded.</summary>
    static Produce3DScene? DefaultLight => StageOf(DEFAULT_LIGHT);

    /// <summary>As a share of that for one person.</summary>
    static partial float PodiumSize { get; }

    public async Task LoadDefaultLight()
    {
        if (Scenes.Get(DEFAULT_LIGHT) == null) await Scenes.Load(DEFAULT_LIGHT);
        if (Scenes.Get(MAIN_SCENE) is { } main) Scenes.Active = main;
        TakeStage(DefaultLight);
        _sceneController.OrNull()?.SetStage(true, PodiumSize);
    }

    public async Task UnloadDefaultLight()
    {
        if (Scenes.Get(DEFAULT_LIGHT) != null) await Scenes.Unload(DEFAULT_LIGHT);
        HideBackdrops();
        _defaultLightRawImage.Texture = _defaultLightRawImagePost.Texture = null;
    }

    /// <summary>The home screen: bright, and without the podium.</summary>
    public void ChangeDefaultLightMain()
    {
        if (DefaultLight.OrNull() is not { } stage) return;
        var picture = UIDefaultResources.Instance.DefaultLightColorful2DBG;
        ShowBackdrop(_defaultLightRawImage, picture, _loadLight ? 1 : 0.1f);
        _loadLight = true;
        stage.SetStage(false);
        stage.homeSet.OrNull()?.Active = true;
    }

    /// <summary>
    /// Editors, previews and shooting: the podium, and the backdrop with the hills. A sky or a picture that the user has
    /// chosen stays.
    /// </summary>
    public void ChangeDefaultLightRole()
    {
        if (_sceneAsset is Texture || DefaultLight.OrNull() is not { } stage) return;
        if (_sceneAsset is not Material)
            ShowBackdrop(_defaultLightRawImagePost, UIDefaultResources.Instance.DefaultLightDark2DBG, 0.3f);
        stage.SetStage(true, PodiumSize);
    }

    /// <summary>Shows or hides what photos of the avatar alone leave out.</summary>
    public void SetStageActive(bool active) => DefaultLight.OrNull()?.SetPhotoStage(active);

    static RawImage BackdropOf(string canvas) => SceneObject.Find(canvas)!.Node.Child(0).Get<RawImage>()!;

    static Produce3DScene? StageOf(string scene) =>
        Scenes.Get(scene)?.Roots.Select(root => root.Get<Produce3DScene>()).FirstOrDefault(stage => stage);

    void TakeStage(Produce3DScene? stage)
    {
        _sceneController = stage;
        stage.OrNull()?.SetSkybox();
        stage.OrNull()?.SetFog();
    }

    void ShowBackdrop(RawImage backdrop, Texture picture, float fromAlpha)
    {
        HideBackdrops();
        Tween.KillAll(backdrop);
        (backdrop.Texture, backdrop.Object.Active) = (picture, true);
        backdrop.Color = Color.White with { A = fromAlpha };
        backdrop.FadeTo(1, FadeSeconds);
    }

    void HideBackdrops()
    {
        CameraManager.Instance.DefaultLightBGCamera.OrNull()?.Enabled = false;
        DefaultLight.OrNull()?.homeSet.OrNull()?.Active = false;
        _defaultLightRawImage.Object.Active = _defaultLightRawImagePost.Object.Active = false;
    }
}
