using Lumo.App.Panel;
using Lumo.App.UI;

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

    UiGroup _canvasGroup;
    Vector2 _defaultSize, _startDragPos;
    Tween? _movement;
    int _level;
    bool _update, _draging, _dragDisapear;
    double _dragTime;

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
        (_level, _update) = (level, true);
        _canvasGroup.BlocksPointers = level == 1;
    }

    public void StartCountDown(UINotificationData data) => (NotiData, data.isNew) = (data, false);

    /// <summary>Ends any movement at once, with what follows from it, and hides the banner.</summary>
    public void Pause()
    {
        _draging = false;
        _movement?.Complete();
        PictureRequest.End();
        (NotiData, Record, onDisappear) = (null, null, null);
        Object.Active = false;
    }

    public virtual void PlayEnterAnimation()
    {
        Rect.AnchoredPosition = new(0, HiddenY);
        Slide(0).OnDone(() =>
        {
            _update = true;
            onScrolling?.Invoke(0);
        });
        onScrolling?.Invoke(1);
    }

    /// <param name="ignoreCall">The record's ignore action runs afterwards.</param>
    public virtual void PlayExitAnimation(bool ignoreCall)
    {
        if (Leaving || Record is not { } record) return;
        (Leaving, record.paused, _draging) = (true, true, false);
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
        if (!_update || _level < 1) return;
        var time = m_TimeLevels[_level];
        var share = time >= 0 ? Math.Clamp(progress * time, 0, time) : Maths.Share(1 + time, 1, progress);
        var scale = Between(m_ScaleLevels, share);
        Node.LocalScale = new(scale);
        _canvasGroup.Alpha = Between(m_AlphaLevels, share);
        Rect.AnchoredPosition = new(0, -Between(m_YOffsetLevels, share) - _defaultSize.Y * (1 - scale));
    }

    public virtual void OnBeginDrag(PointerEvent e)
    {
        if (NotiData is not { paused: false }) return;
        _movement?.Complete();
        (_startDragPos, _dragTime, _draging, _dragDisapear) = (e.Position, Clock.Real, true, false);
    }

    public virtual void OnDrag(PointerEvent e)
    {
        var travel = e.Position.Y - _startDragPos.Y;
        if (!_draging || travel < 0) return;
        onScrolling?.Invoke(travel / m_DragDisapearMaxDistance);
        _dragDisapear |= travel >= m_DragDisapearMaxDistance;
    }

    public virtual void OnEndDrag(PointerEvent e)
    {
        if (!_draging) return;
        _draging = false;
        var travel = e.Position.Y - _startDragPos.Y;
        if (travel >= 0)
        {
            var speed = travel / (Clock.Real - _dragTime);
            EngineLog.Info("speed: " + speed);
            _dragDisapear |= speed > m_DragDisapearSpeed && travel > m_DragDisapearMinDistance;
        }

        if (_dragDisapear) PlayExitAnimation(true);
        else _movement = Rect.MoveYTo(0, SpringBackSeconds).OnStep(
            () => onScrolling?.Invoke(Rect.AnchoredPosition.Y / m_DragDisapearMaxDistance));
    }

    protected override void OnCreated() => (_canvasGroup, _defaultSize) = (Get<UiGroup>()!, Rect.Area.Size);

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
        picture.Texture = texture.OrNull() ?? (data.isAvatar ? UIDefaultResources.Instance.defaultProfileHead : null);
        if (data.isNew && _level == 1) PlayEnterAnimation();
        else UpdateLevelData(0);
        StartCountDown(data);
    }

    Tween Slide(float y)
    {
        _update = false;
        _movement?.Kill();
        return _movement =
            Rect.MoveYTo(y, m_AnimationTotalTime).OnStep(() => onScrolling?.Invoke(Rect.AnchoredPosition.Y / HiddenY));
    }

    float Between(float[] levels, float share) => Maths.Lerp(levels[_level], levels[_level - 1], share);
}
