using Lumo.Interaction;

namespace Lumo.World;

/// <summary>
/// The sign at a thing that people use: how many have come, a countdown, and whether the user takes part.
/// </summary>
public class LumoSpriteController : Component
{
    /// <summary>Played while the user takes part; else the default clip of the player beside it.</summary>
    public AnimClip? m_pressedAnim;

    public InteractionObjectController? interactionObjectController;
    public Image icon, countDownTimeImage;
    public Label launchCountChangeInfo;

    /// <summary>Round the words; hidden while there are none.</summary>
    public RectNode info;

    ClipPlayer Player => Get<ClipPlayer>()!;

    public void ClickWayPoint() => interactionObjectController.OrNull()?.DidClickWayPointCallBack();

    /// <summary>A new sign needs it before its first frame, in which it would show what its template shows.</summary>
    public void Refresh()
    {
        if (!interactionObjectController) return;
        icon.Sprite = interactionObjectController.wiTrackIconController.OrNull()?.trackIcon;
        countDownTimeImage.FillAmount = interactionObjectController.fillAmountValue;
        launchCountChangeInfo.Text = interactionObjectController.OnChangePlayerInfo();
        info.Object.Active = launchCountChangeInfo.Text != "";
    }

    protected override void OnStarted()
    {
        if (!interactionObjectController) return;
        interactionObjectController.OnInteractedStateChangeEvent += Play;
        Play(interactionObjectController.Interacted);
    }

    protected override void OnFrame() => Refresh();

    protected override void OnDestroyed() => interactionObjectController.OrNull()?.OnInteractedStateChangeEvent -= Play;

    void Play(bool interacted)
    {
        if ((interacted ? m_pressedAnim : Player.Default).OrNull() is { } clip) Player.Play(clip);
    }
}
