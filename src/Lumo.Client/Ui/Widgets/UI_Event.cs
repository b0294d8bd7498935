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

    [Stored] float limitHoldTime = 0.4f;
    int pointID;
    bool ishold;
    float holdTime;
    long _pressedIn;

    public event ClickHandle? click_event;
    public event DragHandle? drag_event;
    public event PointDownHandle? pointDown_event;
    public event PointUpHandle? pointUp_event;

    /// <summary>Released within <see cref="LimitHoldTime"/>.</summary>
    public event PointShortClick? pointShortClick_event;

    public event BeginDragHandle? beginDrag_event;
    public event EndDragHandle? endDrag_event;

    public float LimitHoldTime { get => limitHoldTime; set => limitHoldTime = value; }

    static bool OneTouch => Input.TouchCount == 1;

    public void PlusTime()
    {
        if (ishold) holdTime += Clock.Delta;
    }

    public void ShortClick(PointerEvent eventData)
    {
        // One long frame between press and release does not make a long press.
        if (holdTime <= limitHoldTime || Clock.Frame <= _pressedIn + 1) pointShortClick_event?.Invoke(eventData);
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (OneTouch) click_event?.Invoke(e);
    }

    public void OnPointerDown(PointerEvent e)
    {
        if (!OneTouch) return;
        (pointID, ishold, holdTime, _pressedIn) = (e.Id, true, 0, Clock.Frame);
        pointDown_event?.Invoke(e);
    }

    public void OnPointerUp(PointerEvent e)
    {
        pointUp_event?.Invoke(e);
        if (!ishold || e.Id != pointID) return;
        (pointID, ishold) = (0, false);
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
