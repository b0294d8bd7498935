using Lumo.App.Panel;

namespace Lumo;

/// <summary>
/// A banner: picture, title and text, its place in the stack, its way in and out, and the swipe that dismisses it.
/// </summary>
public abstract class UINotificationBase : Component, IBeginDrag, IDragging, IEndDrag
{
    const float m_AnimationTotalTime = 0.25f, SpringBackSeconds = 0.3f, HiddenMargin = 115;
    const float m_DragDisapearMinDistance = 50, m_DragDisapearMaxDistance = 150;
    const float AvatarRadius = 84, PictureRadius = 30;

    // By level: gone, top, middle, bottom. A negative time is the last share of the progress in which a banner follows.
    static readonly float[] m_ScaleLevels = [1, 1, 0.92f, 0.92f];
    static readonly float[] m_AlphaLevels = [1, 1, 0.8f, 0];
    static readonly float[] m_YOffsetLevels = [-150, 0, 24, 24];
    static readonly float[] m_TimeLevels = [0, 1, 1, -0.17f];

    public RawImage picture;
    public RoundedCorners pictureUM;
    public TextGraphic title, content;

    /// <summary>Pixels a second above which a short swipe dismisses.</summary>
    public float m_DragDisapearSpeed = 600;

    public Action<UINotificationBase>? onDisappear;

    /// <summary>Only the top banner has it.</summary>
    public Action<float>? onScrolling;

    UiGroup m_CanvasGroup;
    Vector2 m_DefaultSize, m_StartDragPos;
    Tween? movement;
    int m_Level;
    bool m_Update, m_Draging, m_DragDisapear;
    double m_DragTime;

    /// <summary>The record from the moment that its picture has loaded.</summary>
    public UINotificationData? NotiData { get; private set; }

    /// <summary>The record from the moment that it was laid out.</summary>
    public UINotificationData? Record { get; private set; }

    protected bool Leaving { get; private set; }

    PictureRequest PictureRequest => field ??= new(Appear);

    float HiddenY => Rect.Area.Height + HiddenMargin + UIPanelManager.statusBarHeight;

    public virtual void Init(UINotificationData data)
    {
        (Record, Leaving) = (data, false);
        pictureUM.Radius = data.isAvatar ? AvatarRadius : PictureRadius;
        (title.Text, content.Text) = (data.title, data.content);
        UpdateLevelData(0);

        // A new banner waits for its picture out of sight.
        if (data.isNew) Rect.AnchoredPosition = new(0, HiddenY);
        picture.Texture = null;
        PictureRequest.Start(UINotificationManager.Instance.textureLoader, data.picture);
    }

    public void SetLevel(int level)
    {
        (m_Level, m_Update) = (level, true);
        m_CanvasGroup.BlocksPointers = level == 1;
    }

    public void StartCountDown(UINotificationData data) => (NotiData, data.isNew) = (data, false);

    /// <summary>Ends any movement at once, with what follows from it, and hides the banner.</summary>
    public void Pause()
    {
        m_Draging = false;
        movement?.Complete();
        PictureRequest.End();
        (NotiData, Record, onDisappear) = (null, null, null);
        Object.Active = false;
    }

    public virtual void PlayEnterAnimation()
    {
        Rect.AnchoredPosition = new(0, HiddenY);
        Slide(0).OnDone(() =>
        {
            m_Update = true;
            onScrolling?.Invoke(0);
        });
        onScrolling?.Invoke(1);
    }

    /// <param name="ignoreCall">The record's ignore action runs afterwards.</param>
    public virtual void PlayExitAnimation(bool ignoreCall)
    {
        if (Leaving || Record is not { } record) return;
        (Leaving, record.paused, m_Draging) = (true, true, false);
        Slide(HiddenY).OnDone(() =>
        {
            // Out of the queue first, or a banner that the action creates would lay this record out again.
            onDisappear?.Invoke(this);
            if (ignoreCall) record.ignoreCallback?.Invoke();
        });
    }

    /// <param name="progress">0: the look of its own level; 1: that of the level above.</param>
    public void UpdateLevelData(float progress)
    {
        if (!m_Update || m_Level < 1) return;
        var time = m_TimeLevels[m_Level];
        var share = time >= 0 ? Math.Clamp(progress * time, 0, time) : Maths.Share(1 + time, 1, progress);
        var scale = Between(m_ScaleLevels, share);
        Node.LocalScale = new(scale);
        m_CanvasGroup.Alpha = Between(m_AlphaLevels, share);
        Rect.AnchoredPosition = new(0, -Between(m_YOffsetLevels, share) - m_DefaultSize.Y * (1 - scale));
    }

    public virtual void OnBeginDrag(PointerEvent e)
    {
        if (NotiData is not { paused: false }) return;
        movement?.Complete();
        (m_StartDragPos, m_DragTime, m_Draging, m_DragDisapear) = (e.Position, Clock.Real, true, false);
    }

    public virtual void OnDrag(PointerEvent e)
    {
        var travel = e.Position.Y - m_StartDragPos.Y;
        if (!m_Draging || travel < 0) return;
        onScrolling?.Invoke(travel / m_DragDisapearMaxDistance);
        m_DragDisapear |= travel >= m_DragDisapearMaxDistance;
    }

    public virtual void OnEndDrag(PointerEvent e)
    {
        if (!m_Draging) return;
        m_Draging = false;
        var travel = e.Position.Y - m_StartDragPos.Y;
        if (travel >= 0)
        {
            var speed = travel / (Clock.Real - m_DragTime);
            EngineLog.Info("speed: " + speed);
            m_DragDisapear |= speed > m_DragDisapearSpeed && travel > m_DragDisapearMinDistance;
        }

        if (m_DragDisapear) PlayExitAnimation(true);
        else movement = Rect.MoveYTo(0, SpringBackSeconds).OnStep(
            () => onScrolling?.Invoke(Rect.AnchoredPosition.Y / m_DragDisapearMaxDistance));
    }

    protected override void OnCreated() => (m_CanvasGroup, m_DefaultSize) = (Get<UiGroup>()!, Rect.Area.Size);

    protected override void OnFrame()
    {
        if (NotiData is not { paused: false, countdown: >= 0 } data) return;
        data.countdown = Math.Max(data.countdown - Clock.Delta, 0);
        if (data.countdown == 0) PlayExitAnimation(true);
    }

    /// <summary>Runs the action of a tap or button, once, and lets the record leave.</summary>
    protected void Answer(Action? action)
    {
        if (Leaving || Record is not { } record) return;
        Loop.Guard(action, this);

        // The action may have laid the stack out again, so that this banner shows another record.
        UINotificationManager.Instance.Dismiss(record, ignoreCall: false);
    }

    void Appear(Texture? texture)
    {
        if (!this || Leaving || Record is not { } data) return;
        picture.Texture = texture;
        if (data.isNew && m_Level == 1) PlayEnterAnimation();
        else UpdateLevelData(0);
        StartCountDown(data);
    }

    Tween Slide(float y)
    {
        m_Update = false;
        movement?.Kill();
        return movement =
            Rect.MoveYTo(y, m_AnimationTotalTime).OnStep(() => onScrolling?.Invoke(Rect.AnchoredPosition.Y / HiddenY));
    }

    float Between(float[] levels, float share) => Maths.Lerp(levels[m_Level], levels[m_Level - 1], share);
}
