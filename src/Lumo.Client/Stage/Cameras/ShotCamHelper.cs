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
    float? _usualFov;
    bool _pause = true;

    public TimelinePlayer? CurrentTimelineDirector { get; set; }

    public bool IsTimelineValid => CurrentTimelineDirector;

    TimelinePlayer? Timeline => CurrentTimelineDirector;

    public override void SetFieldOfView(float fov) => _usualFov = _cineCamera.Fov = fov;

    public void PlayTimeline()
    {
        _usualFov ??= _cineCamera.Fov;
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
        // A timeline leaves its lens behind, and a recorded path brings none.
        _cineCamera.Fov = _usualFov ??= _cineCamera.Fov;
        _controller = CameraManager.Instance.GetController();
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
        if (!OwnFaceCapture.ForSelfie) _controller.OrNull()?.ClearCameraActions();
    }

    /// <summary>From where the timeline has just put it.</summary>
    void GoToAvatar()
    {
        if (CharacterManager.Instance.GetController().OrNull() is not { Object.Active: true, Node: var avatar }) return;

        Node.Place(
            avatar.Position + Vector3.Transform(Node.Position * _heightOffset, avatar.Rotation),
            Maths.FromAngles(Node.Angles + Vector3.UnitY * avatar.Angles.Y));
    }
}
