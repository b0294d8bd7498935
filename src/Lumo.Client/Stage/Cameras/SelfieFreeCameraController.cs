using Lumo.App;
using Lumo.Character;
using static Lumo.CameraDirector;

namespace Lumo;

/// <summary>
/// The camera of the selfie switch. It keeps the avatar's face where the user's face is in the picture of the front
/// camera, and the avatar turned to it. While no face is seen it stays, and looks about with the device.
/// </summary>
public class SelfieFreeCameraController : CameraAnimationBase
{
    const float FirstDistance = 0.8f, LeastApart = 0.3f;

    static readonly Quaternion HalfTurn = Maths.FromAngles(new Vector3(0, 180, 0));
    static readonly Quaternion QuarterTurn = Maths.FromAngles(new Vector3(90, 0, 0));

    /// <summary>The share of the way that the camera goes in a frame, and the avatar when it turns.</summary>
    public float m_Smoothing = 0.66f, m_CharRotSmoothing = 0.66f;

    public float m_MinDistance = 0.42f, m_MaxDistance = 1.6f;

    /// <summary>Where in the front camera's picture a face belongs.</summary>
    public float faceRectNormalizeX = 460, faceRectNormalizeY = 480;

    /// <summary>Where the camera belongs, seen from the rig.</summary>
    public Node m_Target;

    /// <summary>Turned as the device is held.</summary>
    public Node m_rawGyroRotation;

    SelfieStand? _stand;
    Vector3 _camOffset = Vector3.UnitZ * FirstDistance;
    float _initialYAngle, _appliedGyroYAngle, _calibrationYAngle, _height;
    bool _initSwitch = true, _targetIsTracking;

    public override CameraStatus View => CameraStatus.Free;

    /// <summary>Whatever the value: takes the way the device is held now as straight on.</summary>
    public void SetEnabled(bool value)
    {
        Enabled = true;
        CalibrateYAngle().Forget();
    }

    public override void PlayAnimation(ClipPlayer? animation)
    {
    }

    public override void StopAnimation()
    {
    }

    public override void ContinueAnimation()
    {
    }

    public override void RestartAnimation()
    {
    }

    public override void ClearAnimation() => Clean();

    protected override void OnCreated()
    {
        Sensors.StartGyro();
        _stand = new SelfieStand(CharacterManager.Instance.GetController()!);
        _height = _stand.Head.Position.Y;

        // What was seen behind the avatar stays behind it.
        _initialYAngle = App.App.Instance.mainCamera.Node.Angles.Y + 180;
        Node.Place(_stand.Head.Position, Maths.FromAngles(new Vector3(0, _initialYAngle, 0)));
        m_Target.LocalRotation = HalfTurn;
        m_rawGyroRotation.Place(Node.Position, Node.Rotation);
        UpdateGyroRotation();
        UpdateFaceRect();
        UpdateSelfie(1);
        RotateCharacter(1);
        CalibrateYAngle().Forget();
    }

    protected override void OnFrame()
    {
        if (_stand?.Avatar.OrNull() == null) return;
        UpdateGyroRotation();
        UpdateFaceRect();
        Node.Rotation = m_rawGyroRotation.Rotation;
        if (_targetIsTracking)
        {
            UpdateSelfie(m_Smoothing);
            RotateCharacter(m_CharRotSmoothing);
        }
        else
        {
            // From where the face was lost.
            if (_initSwitch) Node.Position = _stand.View.Node.Position;
            _initSwitch = false;
            Follow(Node.Position, m_Target.Rotation, m_Smoothing);
        }
    }

    protected override void OnDestroyed() => Clean();

    void UpdateGyroRotation()
    {
        // From the device's frame into the world's.
        var held = Sensors.Attitude * Maths.FromAngles(new Vector3(0, 0, 180));
        held = HalfTurn * QuarterTurn * held;
        _appliedGyroYAngle = Maths.ToAngles(held).Y;
        m_rawGyroRotation.Rotation = Maths.FromAngles(new Vector3(0, -_calibrationYAngle, 0)) * held;
    }

    async Task CalibrateYAngle()
    {
        var usual = m_Smoothing;
        m_Smoothing = 1;
        _calibrationYAngle = _appliedGyroYAngle - _initialYAngle;
        await Wait.Frame();
        m_Smoothing = usual;
    }

    /// <summary>
    /// A larger face is nearer. The tracker's picture lies on its side: x tells how high the face is.
    /// </summary>
    void UpdateFaceRect()
    {
        var bridge = LumoFaceCaptureBridge.Instance;
        if (!bridge.FaceCatching) return;
        bridge.GetTracking(out _targetIsTracking);
        bridge.GetCameraAndFaceRects(out var camera, out var face);
        var area = (face.Width - face.X) * (face.Height - face.Y);
        var distance = area == 0 ? m_MaxDistance : camera.Width * camera.Height / area / 12 + 0.35f;
        _camOffset.Z = Math.Min(Math.Max(distance, m_MinDistance), m_MaxDistance);
        var (across, up) = (face.Y + face.Height, face.X + face.Width);
        if (up != 0)
        {
            _camOffset.Y = (_camOffset.Z * (up - faceRectNormalizeX) / 1600 - (m_MaxDistance - _camOffset.Z) * 0.03125f)
                / -1.4f;
        }

        if (across != 0) _camOffset.X = _camOffset.Z * (across - faceRectNormalizeY) / 1600 / 1.4f;
    }

    void UpdateSelfie(float share)
    {
        m_Target.LocalPosition = _camOffset;
        Node.Position = _stand!.Head.Position with { Y = _height };
        Follow(m_Target.Position, m_Target.Rotation, share);
        _initSwitch = true;
    }

    void Follow(Vector3 position, Quaternion rotation, float share)
    {
        var view = _stand!.View.Node;
        view.Place(
            Maths.SlerpVector(view.Position, position, share), Quaternion.Slerp(view.Rotation, rotation, share));
    }

    void RotateCharacter(float share)
    {
        var isReplay = _stand!.Avatar.faceDataSource.OrNull()?.M_FaceCatchState == FaceCatchState.preview;
        if (isReplay) _stand.TurnTo(CameraDirector.Instance.GetCineCamera(CameraStatus.Shot)!.Node, share);
        else _stand.TurnTo(_stand.View.Node, share, LeastApart);
    }

    void Clean()
    {
        var stand = _stand;
        _stand = null;
        if (stand == null) return;
        stand.Leave();
        LocalAssetManager.Instance.M_Camera.OrNull()?.ClearCameraActions();
    }
}
