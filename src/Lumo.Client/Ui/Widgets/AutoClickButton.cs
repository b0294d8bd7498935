namespace Lumo;

/// <summary>Clicks once when released, or again and again while it is held.</summary>
public class AutoClickButton : Selectable
{
    [Stored] float _startTime = 1.5f, _cd = 0.1f;
    [Stored] readonly UiEvent _onClick = new();
    bool _isPress;
    float _time;
    Routine? _repeat;

    public UiEvent onClick => _onClick;

    /// <summary>Seconds of holding before it repeats.</summary>
    public float StartTime { set => _startTime = value; }

    /// <summary>Seconds between repeated clicks.</summary>
    public float Cd { set => _cd = value; }

    public void Press()
    {
        if (Running && Usable) _onClick.Invoke();
    }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        Release();
        _isPress = true;
    }

    public override void OnPointerUp(PointerEvent e)
    {
        base.OnPointerUp(e);

        // A press that became the drag of a list around it is no click.
        var clicks = _isPress && !e.Dragging;
        Release();
        if (clicks) Press();
    }

    protected override void OnFrame()
    {
        if (!_isPress) return;
        _time += Clock.Delta;
        if (_time <= _startTime + _cd) return;

        // Only now: a short press may look long in a slow frame, and its one click must not be lost.
        _isPress = false;
        Press();
        _repeat = Every(_cd, _cd, Press);
    }

    protected override void OnDisabled() => Release();

    void Release()
    {
        (_isPress, _time) = (false, 0);
        _repeat?.Stop();
    }
}
