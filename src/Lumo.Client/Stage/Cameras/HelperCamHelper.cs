namespace Lumo;

/// <summary>Holds the last picture still, while another rig is switched off and on again.</summary>
public class HelperCamHelper : CameraHelperBase
{
    public override void SetFieldOfView(float fov) => _cineCamera.Fov = fov;

    protected override void OnEnabled() => _cineCamera.ForcePose(StageCamera.Position, StageCamera.Rotation);
}
