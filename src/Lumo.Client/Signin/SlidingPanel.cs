namespace Lumo.App.Panel;

/// <summary>A step of signing in that slides in from the right and leaves the same way.</summary>
public abstract class SlidingPanel : SignInStep
{
    const float SlideSeconds = 0.3f;

    public RectNode panelRect;
    public Vector2 panelMenuOriginPos;

    public override bool FillsScreen => true;

    Vector2 Outside => panelMenuOriginPos + new Vector2(panelRect.Area.Width, 0);

    public override void StartEnterAnimation()
    {
        Node.LocalPosition = Vector3.Zero;
        panelRect.AnchoredPosition = Outside;
        SlideTo(panelMenuOriginPos);
    }

    public override void StartExitAnimation() => SlideTo(Outside);

    void SlideTo(Vector2 place) =>
        panelRect.MoveTo(place, SlideSeconds).With(Ease.OutQuad).OnDone(() => Panels.PanelFinishedAnimation(this));
}
