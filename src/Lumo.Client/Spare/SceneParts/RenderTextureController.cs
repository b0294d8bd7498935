/*
 * Makes one texture at the start, has the camera draw into it and the image show it, and destroys
 * it together with the component. The size is read only then, so later changes to w and h do
 * nothing.
 */
namespace Lumo;

/// <summary>Shows in the interface what a camera sees.</summary>
public class RenderTextureController : Component
{
    public RawImage target;
    public Camera stickerCam;
    public int h = 1200, w = 800;

    public RenderTexture renderTexture { get; private set; }

    protected override void OnStarted()
    {
        renderTexture = new(w, h, TextureForm.Color8);
        target.OrNull()?.Texture = renderTexture;
        stickerCam.OrNull()?.Target = renderTexture;
    }

    protected override void OnDestroyed() => EngineObject.Destroy(renderTexture);
}
