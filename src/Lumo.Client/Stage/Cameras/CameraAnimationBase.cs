using static Lumo.CameraDirector;

namespace Lumo;

/// <summary>
/// The root of a camera shot, as <see cref="CameraController"/> loads, starts and ends it. Its timeline moves the view
/// of the shot.
/// </summary>
public class CameraAnimationBase : Component
{
    public bool isPlay;
    public TimelinePlayer? TimelineDirector;

    /// <summary>The view that shows the shot.</summary>
    public virtual CameraStatus View => CameraStatus.Shot;

    public virtual void PlayAnimation(ClipPlayer? animation)
    {
        if (TimelineDirector.OrNull() is not { Asset: { } timeline } player) return;
        if (CameraDirector.Instance.CM_ShotCamHelper.OrNull() is not { } rig) return;
        if (timeline.Tracks.FirstOrDefault(track => track.Animation) is not { Animation: true } path) return;

        player.Bind(path, rig.Object);
        rig.CurrentTimelineDirector = player;
        rig.PlayTimeline();
    }

    public virtual void StopAnimation()
    {
        if (isPlay) TimelineDirector.OrNull()?.Stop();
        isPlay = false;
    }

    public virtual void ContinueAnimation()
    {
        isPlay = true;
        TimelineDirector.OrNull()?.Play();
    }

    public virtual void RestartAnimation() => TimelineDirector.OrNull()?.Play();

    public virtual void ClearAnimation() => TimelineDirector.OrNull()?.Stop();

    protected override void OnStarted()
    {
        if (CameraDirector.Instance.OrNull() is { } director && director._status != View) director.SetCameraStatus(View, 0);
    }
}
