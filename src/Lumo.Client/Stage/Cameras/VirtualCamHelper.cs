using Lumo.Character;

namespace Lumo;

/// <summary>Frames the own avatar. One finger turns the avatar, two lift the picture or zoom.</summary>
public class VirtualCamHelper : FramingCamHelper
{
    public float _liftSensitivity = 0.1f, _topLiftOffset, _bottomLiftOffset;
    public float _zoomSpeed, _minZoomOffset, _maxZoomOffset, _revolutionSpeed;

    /// <summary>It goes on with the framing of the view before it, if that is of the same kind.</summary>
    public bool _inheritOffset;

    private protected CameraGestures Gestures => field ??= new(Turn, Lift, Zoom);

    protected override float FramedHeight =>
        CharacterManager.Instance.SelfAssetController.OrNull()?.GetFinishLoad() == true ? AvatarHeight : 0;

    // Its own, not that of the stage camera, which still looks as the view before did when the rig begins.
    protected override float Pitch => float.RadiansToDegrees(
        MathF.Atan2(_cineCamera.FollowOffset.Y - _cineCamera.AimOffset.Y, _cineCamera.FollowOffset.Z));

    protected override void OnEnabled()
    {
        DoScale();
        Gestures.Listen();
        if (_inheritOffset && Director.OutVCamHelper.OrNull() is { } before) Inherit(before);
    }

    protected override void OnDisabled() => Gestures.Stop();

    void Inherit(VirtualCamHelper before)
    {
        var (own, other) = (_cineCamera, before._cineCamera);
        (own.FollowOffset, own.AimOffset, own.ViewOffset) = (other.FollowOffset, other.AimOffset, other.ViewOffset);
        (currentUpOffset, currentForwardOffset) = (before.currentUpOffset, before.currentForwardOffset);
    }

    void Turn(Vector2 drag)
    {
        if (CharacterManager.Instance.GetController().OrNull() is not { } avatar) return;
        var angles = avatar.Node.Angles - Vector3.UnitY * (CameraGestures.Step(drag).X * _revolutionSpeed);
        avatar.movementController.OrNull()?.SetRotation(Maths.FromAngles(angles), true);
    }

    void Lift(Vector2 drag)
    {
        var (lowest, highest) = (-_bottomLiftOffset * Scale, _topLiftOffset * Scale + CentringLift);
        currentUpOffset = Math.Clamp(currentUpOffset - drag.Y * _liftSensitivity * currentScale, lowest, highest);
        ApplyOffsets();
    }

    void Zoom(float pinch)
    {
        if (pinch == 0) return;
        currentForwardOffset =
            Math.Clamp(currentForwardOffset - _zoomSpeed * pinch * currentScale, _minZoomOffset, _maxZoomOffset);
        ApplyOffsets();
    }
}
