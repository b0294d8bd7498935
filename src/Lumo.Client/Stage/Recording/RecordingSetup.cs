namespace Lumo;

/// <summary>The layers around the stage camera's picture: a chosen backdrop behind it, the stickers in front.</summary>
public class RecordingSetup : MonoSingleton<RecordingSetup>
{
    public RawImage background2D;

    /// <summary>Below the stickers: shows a picture of the stage in place of the stage.</summary>
    public RawImage stickerCanvasBackground;

    /// <summary>Shows the user what is being recorded.</summary>
    public RawImage mainCanvasBackground;

    public Canvas stickerCanvas;
    public Camera stickerCamera;

    /// <summary>Draws what the camera sees, with the stickers where the screen has them.</summary>
    public void RenderWithStickers(Camera camera, RenderTexture target)
    {
        var stage = RenderTexture.Temporary(target.Width, target.Height, TextureForm.PackedFloat);
        var (ground, scaler) = (stickerCanvasBackground, stickerCanvas.Get<LumoCanvasScaler>()!);
        var cameras = (camera.Target, stickerCamera.Target);
        var layer = (stickerCanvas.Mode, stickerCanvas.Camera, scaler.Reference, ground.Texture, ground.Object.Active);
        try
        {
            (camera.Target, stickerCamera.Target) = (stage, target);
            (stickerCanvas.Mode, stickerCanvas.Camera) = (CanvasMode.Camera, stickerCamera);
            (ground.Texture, ground.Object.Active) = (stage, true);

            // The canvas is as high on the picture as it is on the screen.
            scaler.Reference = scaler.Reference with { X = (float)Screen.Width * Screen.Height / target.Height };
            scaler.ForceHandle();
            camera.Render();
            stickerCamera.Render();
        }
        finally
        {
            (camera.Target, stickerCamera.Target) = cameras;
            (stickerCanvas.Mode, stickerCanvas.Camera, scaler.Reference, ground.Texture, ground.Object.Active) = layer;
            scaler.ForceHandle();
            stage.Release();
        }
    }
}
