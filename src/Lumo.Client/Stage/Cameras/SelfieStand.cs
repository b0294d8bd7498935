using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo;

/// <summary>What every camera that is led by the device finds at its start, and leaves behind as it was.</summary>
sealed class SelfieStand
{
    /// <summary>Seconds after which the mask over the change of cameras goes.</summary>
    const float MaskSeconds = 1;

    readonly Camera _camera = App.App.Instance.mainCamera;
    readonly Vector3 _viewPosition, _avatarPosition;
    readonly Quaternion _viewRotation, _avatarRotation;
    readonly float _fov, _viewFov;

    public SelfieStand(LumoCharaCon avatar)
    {
        Avatar = avatar;
        (_viewPosition, _viewRotation) = (View.Node.Position, View.Node.Rotation);
        (_fov, _viewFov) = (_camera.Fov, View.Fov);
        (_avatarPosition, _avatarRotation) = (avatar.Node.Position, avatar.Node.Rotation);
        SetFace(isSelfie: true);
        CloseMask().Forget();
    }

    public LumoCharaCon Avatar { get; }

    /// <summary>The view that shows the selfie.</summary>
    public VirtualCamera View { get; } =
        CameraDirector.Instance.GetCineCamera(CameraDirector.CameraStatus.Free)!;

    /// <summary>The node that stands for the middle of the face.</summary>
    public Node Head => Avatar.assetController!.bodyBoneMap["AccNode_HeadMiddle"];

    /// <summary>Turns the avatar to a camera, unless that is right above it.</summary>
    public void TurnTo(Node camera, float share, float leastApart = 0)
    {
        var way = (camera.Position - Avatar.Node.Position) with { Y = 0 };
        if (way == Vector3.Zero || way.Length() < leastApart) return;
        var rotation = Quaternion.Slerp(Avatar.Node.Rotation, Maths.Look(way, Vector3.UnitY), share);
        Avatar.movementController.OrNull()?.SetRotation(rotation, true);
    }

    public void Leave()
    {
        Sensors.GyroOn = false;
        UIDialogManager.Instance.CloseWindowMaskDialog();
        if (View)
        {
            View.Node.Place(_viewPosition, _viewRotation);
            View.Fov = _viewFov;
        }

        if (_camera) _camera.Fov = _fov;
        if (!Avatar) return;
        SetFace(isSelfie: false);
        Avatar.movementController.OrNull()?.SetPositionAndRotation(_avatarPosition, _avatarRotation, true);
        Avatar.animationController.OrNull()?.StopCharacterTurning();
    }

    /// <summary>Usually the avatar moves like a mirror image. In a selfie the picture is mirrored instead.</summary>
    void SetFace(bool isSelfie)
    {
        // The head may not have been looked for yet.
        Avatar.faceDataSource.OrNull()?.InitFaceDriver();
        var face = Avatar.faceDataSource.OrNull()?.FaceDetection;
        if (face) (face.selfieExpression, face.mirrorHeadRotation) = (isSelfie, !isSelfie);
    }

    static async Task CloseMask()
    {
        await Wait.Seconds(MaskSeconds);
        UIDialogManager.Instance.CloseWindowMaskDialog();
    }
}
