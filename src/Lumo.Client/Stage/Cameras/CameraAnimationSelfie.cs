using Lumo.Character;
using static Lumo.CameraDirector;

namespace Lumo;

/// <summary>
/// Films the avatar as if it held the device at arm's length. When the user's face is elsewhere in the picture of the
/// front camera than the avatar's on the screen, the avatar turns, or raises or lowers its arm.
/// </summary>
public class CameraAnimationSelfie : CameraAnimationBase
{
    const float ARM_DEFUALT_LENGTH = 0.8f, Lens = 60, BelowTheHead = 0.05f;

    /// <summary>How far before the face the point lies that the head bows to: level, and at both ends.</summary>
    const float LevelPoint = 3, FarPoint = 30;

    /// <summary>How far the head goes aside before the arm goes along.</summary>
    const float Sway = 0.05f;

    static readonly Vector2 Middle = new(0.5f);
    static readonly Quaternion HalfTurn = Maths.FromAngles(new Vector3(0, 180, 0));

    /// <summary>From the avatar's origin up to the arm.</summary>
    public float armRigHeight = 1;

    public float armLength = ARM_DEFUALT_LENGTH, ARM_LENGTH_MIN = 0.2f, ARM_LENGTH_MAX = 0.7f;
    public float armOffsetX, armOffsetY;
    public bool updateHandRotation = true, updateBodyAndArmRotation = true, updateArmRigHeight = true;
    public bool updateArmLength = true, updateArmRig = true;

    /// <summary>Degrees in a frame: a device that turns faster turns the avatar too.</summary>
    public float gyroRotationAngleTriggerY = 1;

    /// <summary>Shares of the picture: faces further apart than this turn the avatar (x) or move the arm (y).</summary>
    public Vector2 faceClamp = new(0.02f, 0.12f);

    public float bodyRotationYSpeed = 4;
    public bool useDiffToSpeedUpBodyRotation = true;
    public float armRotateXSpeed = 4, armRotateXLimitation = 60, headPitchingSpeed = 50, armLengthChangeSpeed = 10;

    /// <summary>The arm is as long as the face is small, instead of as the head is far away.</summary>
    public bool useRectToGetSliderLength;

    Quaternion _correctionQuaternion, _currentGyro;
    Quaternion? _lastGyro;
    SelfieStand? _stand;
    Node _armRig, _armGO, _handGO;
    Node? _headPitchGO;
    Vector3 _origninalHeadPitchGOLocalPosition;
    FlipCamera? _flipCamera;
    FirstPose _firstHeight;
    RectF _lastHumanFaceRect;
    float _original_translation_magnitude;
    bool _isGyroInited, _isStopped;
    bool? _isInValidMutiplePlayerScenario;

    public override CameraStatus View => CameraStatus.Free;

    static Camera Stage => App.App.Instance.mainCamera;

    static LumoFaceCaptureBridge Bridge => LumoFaceCaptureBridge.Instance;

    public override void PlayAnimation(ClipPlayer? animation)
    {
        if (CharacterManager.Instance.GetController().OrNull() is not { } avatar) return;
        Sensors.StartGyro();
        _stand = new SelfieStand(avatar);
        _stand.View.Fov = Stage.Fov = Lens;
        _flipCamera = Stage.Add<FlipCamera>();
        _flipCamera.flipX = true;
        _firstHeight = new(() => avatar.Node.PointToLocal(_stand!.Head.Position).Y);
        MeasureArmRig();
        _armRig = Part("ArmRig", avatar.Node, Vector3.UnitY * armRigHeight);
        _armGO = Part("Arm", _armRig, new Vector3(armOffsetX, armOffsetY, armLength));
        _handGO = Part("Hand", _armGO, Vector3.Zero);

        // Until the device has told how it is held.
        _stand.View.Node.Position = _handGO.Position;
        _stand.View.Node.LookAt(_stand.Head.Position);
        _headPitchGO = avatar.assetController!.bodyBoneMap.GetValueOrDefault("faceForward");
        _origninalHeadPitchGOLocalPosition = _headPitchGO.OrNull()?.LocalPosition ?? Vector3.Zero;
        WaitForGyroInited().Forget();
    }

    public override void StopAnimation() => _isStopped = true;

    public override void ContinueAnimation() => _isStopped = false;

    public override void RestartAnimation() => _isStopped = false;

    public override void ClearAnimation()
    {
        StopAnimation();
        Clean();
    }

    /// <summary>Each component between -180 and 180.</summary>
    public static Vector3 GetSignedAngels(Vector3 angles) => new(Signed(angles.X), Signed(angles.Y), Signed(angles.Z));

    /// <summary>Where the middle of the user's face is in the picture of the front camera.</summary>
    /// <returns>True when the tracker has measured nothing new.</returns>
    public bool GetHumanFaceAndCameraFacters(
        out RectF physicalCameraRect, out RectF humanFaceRect, out Vector2 humanFaceToPhysicalCameraCenterRatio)
    {
        (physicalCameraRect, humanFaceRect, humanFaceToPhysicalCameraCenterRatio) = (default, default, default);
        if (!Bridge.FaceCatching) return true;

        Bridge.GetCameraAndFaceRects(out physicalCameraRect, out humanFaceRect);
        var isStale = humanFaceRect == default || humanFaceRect == _lastHumanFaceRect;
        if (isStale) humanFaceRect = _lastHumanFaceRect;
        _lastHumanFaceRect = humanFaceRect;
        if (physicalCameraRect.Size == Vector2.Zero) return true;

        var ratio = humanFaceRect.Center / physicalCameraRect.Size;
        humanFaceToPhysicalCameraCenterRatio = ratio with { X = 1 - ratio.X };
        return isStale;
    }

    /// <summary>Where the avatar's face is on the screen.</summary>
    public Vector2 GetAvatarFaceToScreenCenterRatio() => Stage.ToViewport(_stand!.Head.Position).AsVector2();

    protected override void OnLate()
    {
        if (!_isGyroInited || _isStopped || _stand?.Avatar.OrNull() == null) return;
        if (CameraDirector.Instance._status != View)
        {
            // A film is replayed, in which the avatar has looked into the lens all the time.
            _stand.TurnTo(Stage.Node, 1);
            return;
        }

        var turned = UpdateGyro();
        if (updateHandRotation) _handGO.Rotation = _currentGyro;
        if (updateArmLength) UpdateArmLength();
        if (updateArmRigHeight) UpdateArmRigHeight();
        if (updateBodyAndArmRotation) UpdateBodyAndArmRotation(turned);
        _stand.View.Node.Place(_handGO.Position, _handGO.Rotation);
        SyncSelfieActions();
    }

    protected override void OnDestroyed() => Clean();

    static Node Part(string name, Node parent, Vector3 position)
    {
        var part = new SceneObject(name, parent).Node;
        part.LocalPosition = position;
        return part;
    }

    static float Signed(float angle) => angle > 180 ? angle - 360 : angle < -180 ? angle + 360 : angle;

    async Task WaitForGyroInited()
    {
        await Wait.Frame();
        if (_stand == null) return;
        _correctionQuaternion = Maths.FromAngles(new Vector3(90, _stand.Avatar.Node.LocalAngles.Y + 180, 0));
        await Wait.Frame();
        if (_stand == null) return;

        // The device may be held aside: the avatar looks into the lens from the beginning.
        UpdateGyro();
        TurnBody(1);
        _isGyroInited = true;
    }

    /// <summary>Answers how far the device was turned to the side since the last frame.</summary>
    float UpdateGyro()
    {
        var held = _correctionQuaternion * DeviceGyro.Attitude;
        _currentGyro = new Quaternion(-held.X, held.Y, -held.Z, held.W);
        var turned = (_lastGyro ?? _currentGyro) * Quaternion.Inverse(_currentGyro);
        _lastGyro = _currentGyro;
        return GetSignedAngels(Maths.ToAngles(turned)).Y;
    }

    /// <summary>Who squats, gets up or steps aside takes the arm along.</summary>
    void UpdateArmRigHeight()
    {
        MeasureArmRig();
        var aside = _stand!.Avatar.Node.PointToLocal(_stand.Head.Position).X;
        _armRig.LocalPosition = new Vector3(aside - Math.Clamp(aside, -Sway, Sway), armRigHeight, 0);
    }

    void MeasureArmRig()
    {
        if (_stand!.Avatar.animationController.OrNull() is { } play)
            armRigHeight = _firstHeight.In(play.animator) - BelowTheHead;
    }

    void UpdateArmLength()
    {
        if (Bridge.FaceCatching && WantedArmLength() is { } wanted)
            armLength = Maths.Lerp(armLength, wanted, Clock.Delta * armLengthChangeSpeed);
        _armGO.LocalPosition = new Vector3(armOffsetX, armOffsetY, armLength);
    }

    /// <summary>None while there is nothing to compare with.</summary>
    float? WantedArmLength()
    {
        if (useRectToGetSliderLength)
        {
            Bridge.GetCameraAndFaceRects(out var camera, out var face);
            var (faceArea, cameraArea) = (face.Width * face.Height, camera.Width * camera.Height);
            return faceArea <= 1 ? ARM_DEFUALT_LENGTH
                : Maths.Lerp(ARM_LENGTH_MAX, ARM_LENGTH_MIN, cameraArea == 0 ? 1 : faceArea / cameraArea);
        }

        var distance = Bridge.GetPostProcessedTranslation().Length();
        if (distance == 0) return null;
        if (_original_translation_magnitude != 0)
            return distance / _original_translation_magnitude * (ARM_LENGTH_MAX - ARM_LENGTH_MIN);
        _original_translation_magnitude = distance;
        return null;
    }

    void UpdateBodyAndArmRotation(float turned)
    {
        // Without face capture the user's face counts as in the middle, so that the avatar's stays there too.
        var human = Middle;
        if (Bridge.FaceCatching && GetHumanFaceAndCameraFacters(out _, out _, out human)) return;
        var apart = Vector2.Abs(human - GetAvatarFaceToScreenCenterRatio());
        if (Math.Abs(turned) > gyroRotationAngleTriggerY || apart.X > faceClamp.X)
            TurnBody(Clock.Delta * bodyRotationYSpeed * (useDiffToSpeedUpBodyRotation ? apart.X : 1));
        if (updateArmRig && apart.Y > faceClamp.Y) TurnArm(apart.Y);
    }

    void TurnBody(float share)
    {
        var facing = HalfTurn * _currentGyro;
        var level = Quaternion.Normalize(new Quaternion(0, facing.Y, 0, facing.W));
        var avatar = _stand!.Avatar;
        avatar.movementController.OrNull()?.SetRotation(
            Quaternion.Lerp(avatar.Node.Rotation, level, Maths.Clamp01(share)), true);
    }

    void TurnArm(float apart)
    {
        var level = Maths.FromAngles(new Vector3(-Maths.ToAngles(_currentGyro).X, 0, 0));
        var share = Maths.Clamp01(apart * Clock.Delta * armRotateXSpeed);
        _armRig.LocalRotation = Quaternion.Lerp(_armRig.LocalRotation, level, share);
        PitchHead();
    }

    /// <summary>The head bows to a point before the face, which moves out and in with the arm.</summary>
    void PitchHead()
    {
        if (!_headPitchGO) return;
        var pitch = Math.Clamp(GetSignedAngels(_armRig.LocalAngles).X, -60, 60) / armRotateXLimitation;
        var wanted = pitch < 0 ? Maths.Lerp(LevelPoint, 0, -pitch) : Maths.Lerp(LevelPoint, FarPoint, pitch);
        var place = _headPitchGO.LocalPosition;
        _headPitchGO.LocalPosition = place with { Z = Maths.Lerp(place.Z, wanted, Clock.Delta * headPitchingSpeed) };
    }

    void SyncSelfieActions()
    {
        _isInValidMutiplePlayerScenario ??= ProduceStatusController.Instance.M_ProduceType.isMultiple
            && ProduceStatusController.Instance.SharesSelfies?.Invoke() == true;
        if (_isInValidMutiplePlayerScenario != true) return;
        var avatar = _stand!.Avatar;
        avatar.movementController.OrNull()?.SyncSelfieActions(avatar.Node.Rotation);
    }

    void Clean()
    {
        var stand = _stand;
        _stand = null;
        if (stand == null) return;
        Destroy(_flipCamera);
        Destroy(_armRig.Object);
        if (_headPitchGO) _headPitchGO.LocalPosition = _origninalHeadPitchGOLocalPosition;
        stand.Leave();
    }
}
