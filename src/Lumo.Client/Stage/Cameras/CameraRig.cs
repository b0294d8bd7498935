namespace Lumo;

/// <summary>Carries the listener along with the main camera, and stays on while that rests.</summary>
public class CameraRig : Component
{
    public Camera? mainCamera;

    protected override void OnFrame()
    {
        if (mainCamera && mainCamera.Node.Position != Node.Position) Node.Position = mainCamera.Node.Position;
    }
}
