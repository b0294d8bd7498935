using Lumo.App;
using Lumo.App.Panel;

namespace Lumo;

/// <summary>
/// The layers around the stage camera's picture: a chosen backdrop behind it, the stickers in front. While something is
/// recorded, both are drawn into the picture that is filmed, and the user sees that picture below the panels.
/// </summary>
public class RecordingSetup : MonoSingleton<RecordingSetup>
{
    const int PanelsWhileRecording = -10, PanelsUsually = 49;

    public RawImage background2D;

    /// <summary>Below the stickers: can show a still picture in place of the stage.</summary>
    public RawImage stickerCanvasBackground;

    /// <summary>Shows the user what is being recorded.</summary>
    public RawImage mainCanvasBackground;

    public Canvas stickerCanvas;

    /// <summary>Draws the stickers over what its target holds.</summary>
    public Camera stickerCamera;

    RenderTexture? _bgRT;
    Texture? _mainCamRT;
    Layers? _usual;

    /// <summary>Of a film. The setting "film.height" makes smaller ones, which take less time.</summary>
    public static int Height => Settings.Get("film.height", 1200);

    public static int Width => Height * 2 / 3;

    public bool Recording => _usual != null;

    static Canvas Panels => UIPanelManager.Instance.panelRoot.Get<Canvas>()!;

    static Camera Stage => App.App.Instance.mainCamera;

    /// <summary>Harmless when it is prepared already.</summary>
    public void PrepareRecording()
    {
        if (Recording) return;
        if (!_bgRT) _bgRT = new RenderTexture(Width, Height, TextureForm.Color8);
        _usual = Lead(Stage, _bgRT);
        StickersControl.Instance.ShowPlaceholders(false);
        Panels.Order = PanelsWhileRecording;
        stickerCamera.Object.Active = true;
        (_mainCamRT, mainCanvasBackground.Texture) = (mainCanvasBackground.Texture, _bgRT);
        mainCanvasBackground.Object.Active = true;
    }

    /// <summary>Back to the usual screen; harmless when nothing was prepared.</summary>
    /// <param name="goesOn">False: the film is watched first, in which empty texts do not show either.</param>
    public void EndRecording(bool goesOn = true)
    {
        if (goesOn) StickersControl.Instance.ShowPlaceholders(true);
        if (_usual == null) return;
        stickerCamera.Object.Active = mainCanvasBackground.Object.Active = false;
        (mainCanvasBackground.Texture, _mainCamRT) = (_mainCamRT, null);
        Panels.Order = PanelsUsually;
        Restore(Stage, _usual);
        _usual = null;
        _bgRT!.Release();
    }

    /// <summary>What is recorded now. None when nothing is prepared.</summary>
    public Texture? ReadPicture() => Recording ? _bgRT!.Read(0, 0, _bgRT.Width, _bgRT.Height) : null;

    /// <summary>Draws what the camera sees, with the stickers where the screen has them.</summary>
    public void RenderWithStickers(Camera camera, RenderTexture target)
    {
        var usual = Lead(camera, target);
        StickersControl.Instance.ShowPlaceholders(false);
        try
        {
            camera.Render();
            stickerCamera.Render();
        }
        finally
        {
            Restore(camera, usual);
            StickersControl.Instance.ShowPlaceholders(!Recording);
        }
    }

    /// <summary>The camera's picture and the stickers over it go into the target.</summary>
    Layers Lead(Camera camera, RenderTexture target)
    {
        var scaler = stickerCanvas.Get<LumoCanvasScaler>()!;
        var usual = new Layers(
            camera.Target, stickerCamera.Target, stickerCanvas.Mode, stickerCanvas.Camera, scaler.Reference);
        camera.Target = stickerCamera.Target = target;
        (stickerCanvas.Mode, stickerCanvas.Camera) = (CanvasMode.Camera, stickerCamera);

        // The canvas is as high on the picture as it is on the screen.
        scaler.Reference = scaler.Reference with { X = (float)Screen.Width * Screen.Height / target.Height };
        scaler.ForceHandle();
        return usual;
    }

    void Restore(Camera camera, Layers usual)
    {
        var scaler = stickerCanvas.Get<LumoCanvasScaler>()!;
        (camera.Target, stickerCamera.Target) = (usual.Stage, usual.Stickers);
        (stickerCanvas.Mode, stickerCanvas.Camera, scaler.Reference) = (usual.Mode, usual.Camera, usual.Reference);
        scaler.ForceHandle();
    }

    /// <summary>Where cameras and sticker canvas led before.</summary>
    sealed record Layers(
        RenderTexture? Stage, RenderTexture? Stickers, CanvasMode Mode, Camera? Camera, Vector2 Reference);
}
