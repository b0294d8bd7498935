namespace Lumo.Character;

/// <summary>
/// Hides the avatar of somebody else while it stands right before the camera, between it and the own one, or right before
/// the own eyes.
/// </summary>
public class ViewKeeper : Component
{
    /// <summary>Metres to the head. Who is as far away as the own avatar is always seen.</summary>
    const float Farthest = 1.2f, BeforeEyes = 0.8f;

    CharacterAssetController _assets;

    protected override void OnCreated()
    {
        _assets = Get<CharacterAssetController>()!;
        _assets.nearDisable = true;
    }

    protected override void OnFrame()
    {
        if (Camera.Main.OrNull() is not { } camera || CharacterManager.Instance.GetController().OrNull() is not { } own) return;
        var distance = Vector3.Distance(camera.Node.Position, CharacterBehaviorController.EyeAnchor(own).Position);
        _assets.disableDistance = CameraDirector.Instance.OrNull()?.GetCameraStatus() == CameraDirector.CameraStatus.FirstPerson
            ? BeforeEyes
            : Math.Min(Farthest, distance / 2);
    }
}
