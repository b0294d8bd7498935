using Lumo.App.Data;
using Lumo.Character;

namespace Lumo;

/// <summary>
/// Plays a camera shot, which is written for a standard avatar at the origin, around the own avatar. Without one it
/// plays the recorded path of the stage camera.
/// </summary>
public class ShotCamHelper : CameraHelperBase
{
    /// <summary>From the marker of a standard avatar's head down to the face.</summary>
    const float FaceDepth = 0.2f;

    /// <summary>Metres of the picture that a face takes up on each side of its middle.</summary>
    const float FaceRadius = 0.13f;

    CameraController? _controller;
    float _heightOffset = 1;
    bool _pause = true;

    /// <summary>What the user has set in place of the shot's own lens.</summary>
    float? _fov;

    /// <summary>How much lower than in standing the head is as the motion begins.</summary>
    FirstPose _firstDrop = new(Drop);

    public TimelinePlayer? CurrentTimelineDirector
    {
        get;
        set
        {
            (field, _fov) = (value, null);
            _cineCamera.PassesPeople = value;
            if (value) CameraManager.Instance.Stop();
        }
    }

    public bool IsTimelineValid => CurrentTimelineDirector;

    TimelinePlayer? Timeline => CurrentTimelineDirector;

    public override void SetFieldOfView(float fov)
    {
        _cineCamera.Fov = fov;
        if (IsTimelineValid) _fov = fov;
    }

    public void PlayTimeline()
    {
        Timeline.OrNull()?.Play();
        _pause = false;
    }

    public void PauseTimeline()
    {
        if (Timeline) Timeline.Pause();
        else CameraManager.Instance.Parse();
        _pause = true;
    }

    public void RestartTimeline()
    {
        if (Timeline) Timeline.Time = 0;
        else CameraManager.Instance.Restart();
        PlayTimeline();
    }

    public void StopTimeline()
    {
        if (Timeline) Timeline.Stop();
        else CameraManager.Instance.Stop();
        _pause = true;
    }

    /// <summary>Stops at its first picture.</summary>
    public void Rewind()
    {
        StopTimeline();
        if (!Timeline) return;
        Timeline.Evaluate();
        GoToAvatar();
    }

    protected override void OnEnabled()
    {
        _firstDrop = new(Drop);
        _controller = CameraManager.Instance.GetController();
        _cineCamera.Fov = _controller!.M_Camera.Fov;
        _cineCamera.Subject = UserRoom.IsWorld ? Director.TempHeadTarget.Node : null;
        if (AvatarHeight > 0) _heightOffset = AvatarHeight / _standardHeight;
        Node.Place(StageCamera.Position, StageCamera.Rotation);
    }

    protected override void OnLate()
    {
        LookIntoCabin();
        if (!_pause && IsTimelineValid && Director._status == CameraDirector.CameraStatus.Shot) GoToAvatar();
    }

    protected override void OnDisabled()
    {
        CurrentTimelineDirector = null;
        if (_controller.OrNull() is { ShotView: CameraDirector.CameraStatus.Shot } stage) stage.ClearCameraActions();
    }

    /// <summary>How much lower than in standing the head is now.</summary>
    static float Drop()
    {
        var own = CharacterManager.Instance.GetController()!;
        return AvatarHeight - own.Node.PointToLocal(own.HeadTopPoint!.Position).Y;
    }

    /// <summary>From where the timeline has just put it.</summary>
    void GoToAvatar()
    {
        if (CharacterManager.Instance.GetController().OrNull() is not { Object.Active: true, Node: var avatar } own) return;

        if (_fov is { } fov) _cineCamera.Fov = fov;
        Node.Place(
            avatar.Position + Vector3.Transform(Node.Position * _heightOffset, avatar.Rotation),
            Maths.FromAngles(Node.Angles + Vector3.UnitY * avatar.Angles.Y));
        Node.Position -= Vector3.UnitY * Lower(own);
        GoAlong(own);
    }

    /// <summary>With a face that would leave the picture, as dancers do who step aside in "Close-up".</summary>
    void GoAlong(LumoCharaCon own)
    {
        var face = Node.PointToLocal(own.HeadTopPoint!.Position - FaceDepth * _heightOffset * Vector3.UnitY);
        var lens = _controller!.M_Camera.Projection;
        var height = face.Z * MathF.Tan(float.DegreesToRadians(_cineCamera.Fov / 2));
        var width = height * lens.M22 / lens.M11;
        Node.Position += Beyond(face.X, width) * Node.Right + Beyond(face.Y, height) * Node.Up;

        static float Beyond(float place, float edge)
        {
            var room = Math.Max(edge - FaceRadius, 0);
            return place - Math.Clamp(place, -room, room);
        }
    }

    /// <summary>
    /// How much lower the camera goes for who squats, kneels or sits, whose face would be at the edge of the picture or
    /// below it: until the face is in the middle, and no more than the head is lower. Who floats in a jump is higher.
    /// </summary>
    float Lower(LumoCharaCon own)
    {
        if (own.animationController.OrNull() is not { } play) return 0;

        // A dance only bobs, and who gets up takes the camera along.
        var drop = Between(Drop(), _firstDrop.In(play.animator));
        var (way, forward) = (own.Node.Position - Node.Position, Node.Forward);
        var middle = forward.Y * MathF.Sqrt((way.X * way.X + way.Z * way.Z) / (1 - forward.Y * forward.Y)) - way.Y;
        return Between(middle - (AvatarHeight - drop - FaceDepth * _heightOffset), drop);

        static float Between(float value, float end) => Math.Clamp(value, Math.Min(end, 0), Math.Max(end, 0));
    }
}
