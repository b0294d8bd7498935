/*
 * Shows one picture and destroys the texture that it replaces.
 */
namespace Lumo.App.Panel;

/// <summary>A picture over the whole screen.</summary>
public class WindowMaskDialog : BaseDialog
{
    public RawImage image;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
    }

    public void SetTexture(Texture? texture)
    {
        // Setting the texture that is already shown must not destroy it, since it stays in use
        // below.
        if (texture != image.Texture) DestoryTexture();
        image.Texture = texture;
    }

    public void SetMaterial(Material? material) => image.Material = material;

    public void DestoryTexture() => Destroy(image.Texture);
}
