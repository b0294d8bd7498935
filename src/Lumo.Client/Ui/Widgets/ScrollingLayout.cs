using System.Collections;

namespace Lumo;

public enum ScrollingDirection { left, right, up, down }

/// <summary>
/// A marquee of equal labels in a row or column: it lowers the group's padding and jumps back after one loop.
/// </summary>
public class ScrollingLayout : Component
{
    public ScrollingDirection scrollingDirection;

    /// <summary>Pixels a frame.</summary>
    public int speed = 3;

    readonly List<TextGraphic> _text_List = [];
    LayoutGroup? _layoutGroup;
    Edges _rectOffset;
    Routine? _coroutine, _waiting;

    /// <summary>The length of one loop.</summary>
    public float limit { get; private set; }

    /// <summary>Measures the loop; call it after setting the texts. Takes effect with the next start.</summary>
    public void Init()
    {
        limit = _layoutGroup is RowGroup row ? row.Spacing : _layoutGroup is ColumnGroup column ? column.Spacing : 0;
        Ui.Rebuild(Rect);
        foreach (var label in _text_List.Take(Math.Max(_text_List.Count - 1, 1))) limit += label.Rect.Area.Width;
        _rectOffset = default;
        Side(ref _rectOffset, scrollingDirection) = -(int)limit;
    }

    public void StartScrollingWait(float delay)
    {
        _waiting?.Stop();
        if (Object.ActiveInScene) _waiting = After(delay, StartScrolling);
    }

    public void StartScrolling()
    {
        if (!Object.ActiveInScene) return;
        _coroutine?.Stop();
        _coroutine = Run(Scrolling(scrollingDirection, _rectOffset));
    }

    public void StopScrolling()
    {
        _waiting?.Stop();
        _coroutine?.Stop();
    }

    public IEnumerator Scrolling(ScrollingDirection direction, Edges offset)
    {
        while (true)
        {
            ScrollingAchievement(direction, offset);
            yield return null;
        }
    }

    /// <summary>One step; <paramref name="offset"/> holds the padding below which the loop starts over.</summary>
    public void ScrollingAchievement(ScrollingDirection direction, Edges offset)
    {
        if (_layoutGroup == null) return;
        var padding = _layoutGroup.Padding;
        ref var side = ref Side(ref padding, direction);
        side = (side < Side(ref offset, direction) ? 0 : side) - speed;
        _layoutGroup.Padding = padding;
    }

    protected override void OnCreated()
    {
        _layoutGroup = Get<LayoutGroup>();
        AllInChildren(_text_List);
    }

    static ref int Side(ref Edges edges, ScrollingDirection direction)
    {
        switch (direction)
        {
            case ScrollingDirection.left: return ref edges.Left;
            case ScrollingDirection.right: return ref edges.Right;
            case ScrollingDirection.up: return ref edges.Top;
            default: return ref edges.Bottom;
        }
    }
}
