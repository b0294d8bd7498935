/*
 * Hides its object once at the start; later code may show it again.
 */
namespace Lumo;

public class HideImage : Component
{
    public SceneObject controlsImage;

    protected override void OnStarted() => controlsImage.Active = false;
}
