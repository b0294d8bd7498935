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

    readonly List<TextGraphic> text_List = [];
    LayoutGroup? layoutGroup;
    Edges rectOffset;
    Routine? coroutine, _waiting;

    /// <summary>The length of one loop.</summary>
    public float limit { get; private set; }

    /// <summary>Measures the loop; call it after setting the texts. Takes effect with the next start.</summary>
    public void Init()
    {
        limit = layoutGroup is RowGroup row ? row.Spacing : layoutGroup is ColumnGroup column ? column.Spacing : 0;
        Ui.Rebuild(Rect);
        foreach (var label in text_List.Take(Math.Max(text_List.Count - 1, 1))) limit += label.Rect.Area.Width;
        rectOffset = default;
        Side(ref rectOffset, scrollingDirection) = -(int)limit;
    }

    public void StartScrollingWait(float delay)
    {
        _waiting?.Stop();
        if (Object.ActiveInScene) _waiting = After(delay, StartScrolling);
    }

    public void StartScrolling()
    {
        if (!Object.ActiveInScene) return;
        coroutine?.Stop();
        coroutine = Run(Scrolling(scrollingDirection, rectOffset));
    }

    public void StopScrolling()
    {
        _waiting?.Stop();
        coroutine?.Stop();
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
        if (layoutGroup == null) return;
        var padding = layoutGroup.Padding;
        ref var side = ref Side(ref padding, direction);
        side = (side < Side(ref offset, direction) ? 0 : side) - speed;
        layoutGroup.Padding = padding;
    }

    protected override void OnCreated()
    {
        layoutGroup = Get<LayoutGroup>();
        AllInChildren(text_List);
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
