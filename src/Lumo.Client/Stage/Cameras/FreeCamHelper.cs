namespace Lumo;

/// <summary>The view that the cameras move which are led by the device. They give their lens back.</summary>
public class FreeCamHelper : CameraHelperBase
{
    public override void SetFieldOfView(float fov)
    {
        if (Running) _cineCamera.Fov = fov;
    }
}
