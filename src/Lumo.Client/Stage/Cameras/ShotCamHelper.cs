using Lumo.Character;

namespace Lumo;

/// <summary>
/// Plays a camera shot, which is written for a standard avatar at the origin, around the own avatar. Without one it
/// plays the recorded path of the stage camera.
/// </summary>
public class ShotCamHelper : CameraHelperBase
{
    CameraController? _controller;
    float _heightOffset = 1;
    bool _pause = true;

    /// <summary>What the user has set in place of the shot's own lens.</summary>
    float? _fov;

    public TimelinePlayer? CurrentTimelineDirector
    {
        get;
        set
        {
            (field, _fov) = (value, null);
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
        _controller = CameraManager.Instance.GetController();
        _cineCamera.Fov = _controller!.M_Camera.Fov;
        if (AvatarHeight > 0) _heightOffset = AvatarHeight / _standardHeight;
        Node.Place(StageCamera.Position, StageCamera.Rotation);
    }

    protected override void OnLate()
    {
        if (!_pause && IsTimelineValid && Director._status == CameraDirector.CameraStatus.Shot) GoToAvatar();
    }

    protected override void OnDisabled()
    {
        CurrentTimelineDirector = null;
        if (_controller.OrNull() is { ShotView: CameraDirector.CameraStatus.Shot } stage) stage.ClearCameraActions();
    }

    /// <summary>From where the timeline has just put it.</summary>
    void GoToAvatar()
    {
        if (CharacterManager.Instance.GetController().OrNull() is not { Object.Active: true, Node: var avatar }) return;

        if (_fov is { } fov) _cineCamera.Fov = fov;
        Node.Place(
            avatar.Position + Vector3.Transform(Node.Position * _heightOffset, avatar.Rotation),
            Maths.FromAngles(Node.Angles + Vector3.UnitY * avatar.Angles.Y));
    }
}
