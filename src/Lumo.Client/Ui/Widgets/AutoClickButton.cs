namespace Lumo;

/// <summary>Clicks once when released, or again and again while it is held.</summary>
public class AutoClickButton : Selectable
{
    [Stored] float startTime = 1.5f, cd = 0.1f;
    [Stored] readonly UiEvent m_OnClick = new();
    bool isPress;
    float time;
    Routine? _repeat;

    public UiEvent onClick => m_OnClick;

    /// <summary>Seconds of holding before it repeats.</summary>
    public float StartTime { set => startTime = value; }

    /// <summary>Seconds between repeated clicks.</summary>
    public float Cd { set => cd = value; }

    public void Press()
    {
        if (Running && Usable) m_OnClick.Invoke();
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        Release();
        isPress = true;
    }

    public override void OnPointerUp(PointerEvent e)
    {
        base.OnPointerUp(e);

        // A press that became the drag of a list around it is no click.
        var clicks = isPress && !e.Dragging;
        Release();
        if (clicks) Press();
    }

    protected override void OnFrame()
    {
        if (!isPress) return;
        time += Clock.Delta;
        if (time <= startTime) return;
        isPress = false;
        _repeat = Every(cd, cd, Press);
    }

    protected override void OnDisabled() => Release();

    void Release()
    {
        (isPress, time) = (false, 0);
        _repeat?.Stop();
    }
}
