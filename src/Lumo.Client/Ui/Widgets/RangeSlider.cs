namespace Lumo;

/// <summary>
/// Chooses a part of its width: a finger moves one of its ends, or what lies between them. The object that shows the
/// part holds the handles.
/// </summary>
public class RangeSlider : Component, IBeginDrag, IDragging, IEndDrag, IDragClaim
{
    public RectNode m_FillRect, m_LowHandleRect, m_HighHandleRect;

    /// <summary>The part never gets smaller.</summary>
    public float m_MinLimitValue;

    (float Low, float High) _atPress;

    public enum Moved { Low, High, Both }

    /// <summary>What the finger moves, also while it is told of.</summary>
    public Moved Moves { get; private set; }

    public bool Held { get; private set; }

    /// <summary>0 to 1, as the next.</summary>
    public float LowValue { get; private set; }

    public float HighValue { get; private set; } = 1;

    public UiEvent m_OnValueChanged { get; } = new();

    public UiEvent m_OnHandleUp { get; } = new();

    public void Set(float low, float high)
    {
        (LowValue, HighValue) = (low, high);
        m_FillRect.AnchorMin = m_FillRect.AnchorMin with { X = low };
        m_FillRect.AnchorMax = m_FillRect.AnchorMax with { X = high };
    }

    public void OnBeginDrag(PointerEvent e)
    {
        Held = true;
        Moves = IsOn(m_HighHandleRect, e) ? Moved.High : IsOn(m_LowHandleRect, e) ? Moved.Low : Moved.Both;
        _atPress = (LowValue, HighValue);
    }

    public void OnDrag(PointerEvent e)
    {
        if (!Held || !Rect.ScreenToLocal(e.Position, out var at)) return;
        if (!Rect.ScreenToLocal(e.PressPosition, out var from)) return;
        var way = (at.X - from.X) / Rect.Area.Width;
        var (low, high) = _atPress;
        if (Moves == Moved.Both) way = Math.Clamp(way, -low, 1 - high);
        // A part that was set may be smaller than the limit, by as much as it was rounded.
        var (highestLow, lowestHigh) = Moves == Moved.Both
            ? (1, 0)
            : (Math.Max(high - m_MinLimitValue, 0), Math.Min(low + m_MinLimitValue, 1));
        if (Moves != Moved.High) low = Math.Clamp(low + way, 0, highestLow);
        if (Moves != Moved.Low) high = Math.Clamp(high + way, lowestHigh, 1);
        Set(low, high);
        m_OnValueChanged.Invoke();
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (!Held) return;
        Held = false;
        m_OnHandleUp.Invoke();
    }

    /// <summary>A whole that cannot be shifted leaves the drag to what scrolls it.</summary>
    bool IDragClaim.Claims(PointerEvent e) =>
        HighValue - LowValue < 1 || IsOn(m_LowHandleRect, e) || IsOn(m_HighHandleRect, e);

    static bool IsOn(RectNode handle, PointerEvent e) =>
        handle.ScreenToLocal(e.PressPosition, out var at) && handle.Area.Contains(at);
}
