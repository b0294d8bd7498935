/*
 * Receives the pointer callbacks of an element and raises the matching events for listeners such
 * as ScrollRectListMove. OnPointerDown opens a hold by storing the finger's id, a zeroed timer and
 * the frame; PlusTime feeds the timer in each frame, and OnPointerUp of the same finger closes the
 * hold and lets ShortClick judge it. Releases and the begin and end of a drag are passed on
 * whatever the touch count.
 */
namespace Lumo.App;

/// <summary>
/// Hands on the pointer events of its element. Presses, clicks and drag steps count only while one finger is down.
/// </summary>
public class UI_Event : Component, IPointerClick, IPointerDown, IPointerUp, IBeginDrag, IDragging, IEndDrag
{
    public delegate void ClickHandle(PointerEvent eventData);

    public delegate void DragHandle(PointerEvent eventData);

    public delegate void PointDownHandle(PointerEvent eventData);

    public delegate void PointUpHandle(PointerEvent eventData);

    public delegate void PointShortClick(PointerEvent eventData);

    public delegate void BeginDragHandle(PointerEvent eventData);

    public delegate void EndDragHandle(PointerEvent eventData);

    [Stored] float _limitHoldTime = 0.4f;
    int _pointID;
    bool _ishold;
    float _holdTime;
    long _pressedIn;

    public event ClickHandle? click_event;
    public event DragHandle? drag_event;
    public event PointDownHandle? pointDown_event;
    public event PointUpHandle? pointUp_event;

    /// <summary>Released within <see cref="LimitHoldTime"/>.</summary>
    public event PointShortClick? pointShortClick_event;

    public event BeginDragHandle? beginDrag_event;
    public event EndDragHandle? endDrag_event;

    public float LimitHoldTime { get => _limitHoldTime; set => _limitHoldTime = value; }

    static bool OneTouch => Input.TouchCount == 1;

    public void PlusTime()
    {
        if (_ishold) _holdTime += Clock.Delta;
    }

    /// <summary>
    /// With a limit of 0.4, a release after 0.3 seconds counts; one after 0.6 counts only in the
    /// frame of the press or the next.
    /// </summary>
    public void ShortClick(PointerEvent eventData)
    {
        // One long frame between press and release does not make a long press.
        if (_holdTime <= _limitHoldTime || Clock.Frame <= _pressedIn + 1) pointShortClick_event?.Invoke(eventData);
    }

    bool IPointerClick.Invites(Vector2 at) => click_event != null;

    public void OnPointerClick(PointerEvent e)
    {
        if (OneTouch) click_event?.Invoke(e);
    }

    public void OnPointerDown(PointerEvent e)
    {
        if (!OneTouch) return;
        (_pointID, _ishold, _holdTime, _pressedIn) = (e.Id, true, 0, Clock.Frame);
        pointDown_event?.Invoke(e);
    }

    public void OnPointerUp(PointerEvent e)
    {
        pointUp_event?.Invoke(e);
        // Ends here for another finger, or when no press was accepted: while finger 3 is held, the
        // release of finger 5 leaves the hold running.
        if (!_ishold || e.Id != _pointID) return;
        (_pointID, _ishold) = (0, false);
        // The timer still holds the length of this press, as only the next accepted press zeroes
        // it.
        ShortClick(e);
    }

    public void OnBeginDrag(PointerEvent e) => beginDrag_event?.Invoke(e);

    public void OnDrag(PointerEvent e)
    {
        if (OneTouch) drag_event?.Invoke(e);
    }

    public void OnEndDrag(PointerEvent e) => endDrag_event?.Invoke(e);

    protected override void OnFrame() => PlusTime();
}
