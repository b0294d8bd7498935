using Lumo.App.Panel;

namespace Lumo;

/// <summary>
/// The layers around the stage camera's picture: a chosen backdrop behind it, the stickers in front. While something is
/// recorded, the stage is drawn into a texture, the stickers over it into the picture that is filmed, and the user sees
/// that picture below the panels.
/// </summary>
public class RecordingSetup : MonoSingleton<RecordingSetup>
{
    public const int Width = 800, Height = 1200;

    const int PanelsWhileRecording = -10, PanelsUsually = 49;

    public RawImage background2D;

    /// <summary>Below the stickers: shows a picture of the stage in place of the stage.</summary>
    public RawImage stickerCanvasBackground;

    /// <summary>Shows the user what is being recorded.</summary>
    public RawImage mainCanvasBackground;

    public Canvas stickerCanvas;
    public Camera stickerCamera;

    RenderTexture? bgRT, _film;
    Texture? mainCamRT;
    Layer? _usual;

    public bool Recording => _usual != null;

    static Canvas Panels => UIPanelManager.Instance.panelRoot.Get<Canvas>()!;

    static Camera Stage => App.App.Instance.mainCamera;

    /// <summary>Harmless when it is prepared already.</summary>
    public void PrepareRecording()
    {
        if (Recording) return;
        if (!bgRT) bgRT = new RenderTexture(Width, Height, TextureForm.PackedFloat);
        if (!_film) _film = new RenderTexture(Width, Height, TextureForm.Color8);
        _usual = Put(Stage, bgRT, _film);
        Panels.Order = PanelsWhileRecording;
        stickerCamera.Object.Active = true;
        (mainCamRT, mainCanvasBackground.Texture) = (mainCanvasBackground.Texture, _film);
        mainCanvasBackground.Object.Active = true;
    }

    /// <summary>Back to the usual screen; harmless when nothing was prepared.</summary>
    public void EndRecording()
    {
        if (_usual == null) return;
        stickerCamera.Object.Active = mainCanvasBackground.Object.Active = false;
        (mainCanvasBackground.Texture, mainCamRT) = (mainCamRT, null);
        Panels.Order = PanelsUsually;
        Restore(Stage, _usual);
        _usual = null;
        bgRT!.Release();
        _film!.Release();
    }

    /// <summary>Draws what the camera sees, with the stickers where the screen has them.</summary>
    public void RenderWithStickers(Camera camera, RenderTexture target)
    {
        var stage = RenderTexture.Temporary(target.Width, target.Height, TextureForm.PackedFloat);
        var usual = Put(camera, stage, target);
        try
        {
            camera.Render();
            stickerCamera.Render();
        }
        finally
        {
            Restore(camera, usual);
            stage.Release();
        }
    }

    /// <summary>Leads the camera's picture through the sticker canvas into the target.</summary>
    Layer Put(Camera camera, RenderTexture stage, RenderTexture target)
    {
        var (ground, scaler) = (stickerCanvasBackground, stickerCanvas.Get<LumoCanvasScaler>()!);
        var usual = new Layer(camera.Target, stickerCamera.Target, stickerCanvas.Mode, stickerCanvas.Camera,
            scaler.Reference, ground.Texture, ground.Object.Active);
        (camera.Target, stickerCamera.Target) = (stage, target);
        (stickerCanvas.Mode, stickerCanvas.Camera) = (CanvasMode.Camera, stickerCamera);
        (ground.Texture, ground.Object.Active) = (stage, true);

        // The canvas is as high on the picture as it is on the screen.
        scaler.Reference = scaler.Reference with { X = (float)Screen.Width * Screen.Height / target.Height };
        scaler.ForceHandle();
        return usual;
    }

    void Restore(Camera camera, Layer usual)
    {
        var (ground, scaler) = (stickerCanvasBackground, stickerCanvas.Get<LumoCanvasScaler>()!);
        (camera.Target, stickerCamera.Target) = (usual.Stage, usual.Stickers);
        (stickerCanvas.Mode, stickerCanvas.Camera, scaler.Reference) = (usual.Mode, usual.Camera, usual.Reference);
        (ground.Texture, ground.Object.Active) = (usual.Ground, usual.ShowsGround);
        scaler.ForceHandle();
    }

    /// <summary>How cameras and sticker canvas were before.</summary>
    sealed record Layer(
        RenderTexture? Stage, RenderTexture? Stickers, CanvasMode Mode, Camera? Camera,
        Vector2 Reference, Texture? Ground, bool ShowsGround);
}
