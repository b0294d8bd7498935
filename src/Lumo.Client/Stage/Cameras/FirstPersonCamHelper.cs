using Lumo.Character;

namespace Lumo;

/// <summary>
/// Looks out of the own avatar's eyes. It is out of sight so near to the camera, and one finger turns the head.
/// </summary>
public class FirstPersonCamHelper : CameraHelperBase
{
    public float _rotateXSensitivity = 0.2f, _rotateYSensitivity = 0.2f;

    /// <summary>How far the head turns, in degrees: to the sides, and up and down.</summary>
    public float xMin = -80, xMax = 80, yMin = -40, yMax = 50;

    float _yaw, _pitch;

    CameraGestures Gestures => field ??= new(Turn, static _ => { }, static _ => { });

    protected override void OnEnabled()
    {
        Gestures.Listen();
        Camera.Main.OrNull()?.SeesThroughNearThings = false;
        (_yaw, _pitch) = (0, 0);
        Mirror(false);
        Look();
    }

    protected override void OnFrame() => Look();

    protected override void OnDisabled()
    {
        Gestures.Stop();
        Mirror(true);
        Camera.Main.OrNull()?.SeesThroughNearThings = true;
    }

    /// <summary>Who looks out of the avatar's eyes turns the head to the same side, and not as in a mirror.</summary>
    static void Mirror(bool on)
    {
        var face = CharacterManager.Instance.OrNull()?.GetController().OrNull()?.faceDataSource.OrNull()?.FaceDetection;
        if (face) face.mirrorExpression = face.mirrorHeadRotation = on;
    }

    void Look()
    {
        if (CharacterManager.Instance.GetController().OrNull() is not { } avatar) return;
        _cineCamera.Follow = avatar.assetController!.bodyBoneMap.GetValueOrDefault("AccNode_HeadMiddle");
        Node.Rotation = avatar.Node.Rotation * Quaternion.CreateFromYawPitchRoll(
            float.DegreesToRadians(_yaw), float.DegreesToRadians(_pitch), 0);
    }

    void Turn(Vector2 drag)
    {
        var step = CameraGestures.Step(drag);
        _yaw = Math.Clamp(_yaw + step.X * _rotateXSensitivity, xMin, xMax);
        _pitch = Math.Clamp(_pitch - step.Y * _rotateYSensitivity, yMin, yMax);
    }
}
