using Lumo.App.Panel;
using Lumo.Character;
using static Lumo.CameraDirector;

namespace Lumo;

/// <summary>
/// Circles a point above the avatar as the device is turned. The distance can follow that of the real head.
/// </summary>
public class CameraAnimationGyro : CameraAnimationBase
{
    const float SLIDER_DEFUALT_LENGTH = 16, SLIDER_LENGTH_MID = 12.5f, LIMIT_ANGLE = 60;
    const float LevelSeconds = 0.2f, MaskSeconds = 1;

    /// <summary>The second renderer after the first one draws what the mask lets through.</summary>
    const int MaskedRenderer = 2;

    static readonly Quaternion correctionQuaternion = Maths.FromAngles(new Vector3(90, 0, 0));

    public float lookAtTargetHeight = 1;

    /// <summary>From the point to the camera.</summary>
    public float sliderLength = SLIDER_DEFUALT_LENGTH;

    public bool useFaceToTrackCamera;
    public float faceTrackSmooth = 10;

    /// <summary>Mirrors the turns, and puts the camera on the other side.</summary>
    public bool reverseY;

    /// <summary>The share of the way that the camera goes in a frame.</summary>
    public float rotationSmooth = 0.1f;

    LumoCharaCon? _avatar;
    Node? _lookAtTarget;
    FlipCamera? _flipCamera;
    float _initialYAngle, _original_translation_magnitude, _usualFov;

    public override CameraStatus View => CameraStatus.Free;

    static Camera Stage => App.App.Instance.mainCamera;

    static VirtualCamera Shown => CameraDirector.Instance.GetCineCamera(CameraStatus.Free)!;

    Vector3 GyroAngles => Maths.ToAngles(correctionQuaternion * DeviceGyro.Attitude);

    public override void PlayAnimation(ClipPlayer? animation)
    {
        _avatar = CharacterManager.Instance.GetController();
        if (!_avatar) return;
        Sensors.StartGyro();
        _usualFov = Shown.Fov;
        _lookAtTarget = new SceneObject("_LookAtTarget", _avatar.Node).Node;
        _lookAtTarget.LocalPosition = Vector3.UnitY * lookAtTargetHeight;
        After(LevelSeconds, () => _initialYAngle = GyroAngles.Y);
        _flipCamera = Stage.Add<FlipCamera>();
        _flipCamera.flipX = true;
        Mirror(true);
        PlayInterlude().Forget();
    }

    public override void StopAnimation()
    {
        if (!_lookAtTarget) return;
        Mirror(false);
        Sensors.GyroOn = false;
        Destroy(_flipCamera);
        Destroy(_lookAtTarget.Object);
        _lookAtTarget = null;
        if (CameraDirector.Instance.OrNull()) Shown.Fov = _usualFov;
        UIDialogManager.Instance.CloseWindowMaskDialog();
    }

    public override void ClearAnimation() => StopAnimation();

    public override void ContinueAnimation()
    {
    }

    public override void RestartAnimation()
    {
    }

    protected override void OnLate()
    {
        if (!_lookAtTarget || !_avatar) return;
        var turned = GyroAngles;
        var wanted = Maths.FromAngles(turned with { Y = (reverseY ? -turned.Y : turned.Y) - _initialYAngle });

        // From the avatar's front, wherever it has been turned to.
        var rotation = Quaternion.Slerp(_lookAtTarget.LocalRotation, wanted, rotationSmooth);
        _lookAtTarget.LocalRotation = rotation;
        if (Maths.Angle(_lookAtTarget.Forward, _avatar.Node.Forward) > LIMIT_ANGLE)
        {
            var angles = Maths.ToAngles(rotation);
            _lookAtTarget.LocalRotation = Maths.FromAngles(angles with { X = Limit(angles.X), Y = Limit(angles.Y) });
        }

        CalculateSliderLength();
        var view = Shown.Node;
        view.Position = _lookAtTarget.PointToWorld(Vector3.UnitZ * sliderLength);
        view.LookAt(_lookAtTarget.Position);
    }

    protected override void OnDestroyed() => StopAnimation();

    /// <summary>No further than the limit to either side.</summary>
    internal static float Limit(float angle) => angle switch
    {
        > 180 and < 360 - LIMIT_ANGLE => 360 - LIMIT_ANGLE,
        > LIMIT_ANGLE and < 180 => LIMIT_ANGLE,
        _ => angle
    };

    void CalculateSliderLength()
    {
        var side = reverseY ? -1 : 1;
        var bridge = LumoFaceCaptureBridge.Instance;
        if (!useFaceToTrackCamera || !bridge.FaceCatching)
        {
            sliderLength = side * Math.Abs(sliderLength);
            return;
        }

        var distance = bridge.GetPostProcessedTranslation().Length();
        if (distance == 0) return;
        if (_original_translation_magnitude == 0)
        {
            _original_translation_magnitude = distance;
            return;
        }

        var wanted = side * distance / _original_translation_magnitude * SLIDER_LENGTH_MID;
        sliderLength = Maths.Lerp(sliderLength, wanted, Clock.Delta * faceTrackSmooth);
    }

    void Mirror(bool on)
    {
        var face = _avatar.OrNull()?.faceDataSource.OrNull()?.FaceDetection;
        if (face) face.selfieExpression = on;
    }

    async Task PlayInterlude()
    {
        Stage.RendererIndex = MaskedRenderer;
        await Wait.Seconds(MaskSeconds);
        UIDialogManager.Instance.CloseWindowMaskDialog();
    }
}
