/*
 * Moves a bar in and out over the top of a list. In TopOnly mode OnLate places it each frame by
 * the list's content. In Anywhere mode the list's scroll callback slides it by speed during a
 * drag, and OnLate brings it back once the list is at its start. Setting view replaces the list's
 * callbacks, so the list reports to the bar set last.
 */
namespace Lumo.App;

public enum DynamicBarMode
{
    /// <summary>It scrolls away with the start of the list.</summary>
    TopOnly,

    /// <summary>It also comes back whenever the list is flung down.</summary>
    Anywhere,
}

/// <summary>A bar over the start of a list, which makes way for it.</summary>
public class DynamicBar : Component
{
    const float GapBelow = 48, TriggerSpeed = 300, SlideSeconds = 0.23f, NearTop = 1.3f;

    public DynamicBarMode dynamicBarMode;
    public BarItem? diamond, onePiece, topWear, headWear, category, roleSuit;

    UIScrollView? _view;
    float _originSelfPos;
    bool _dragging, _hidden;

    /// <summary>The list that it makes way for.</summary>
    public UIScrollView? view
    {
        get => _view;
        set
        {
            _view = value;
            if (value == null) return;
            value.scrollerScrolledAction = DynamicMoveBar;
            value.onBeginDragAction = () => _dragging = true;
            value.onEndDragAction = () => _dragging = false;
        }
    }

    protected override void OnCreated() => _originSelfPos = Rect.AnchoredPosition.Y;

    protected override void OnLate()
    {
        if (!_view) return;
        if (dynamicBarMode == DynamicBarMode.TopOnly) StaticMoveBar(_view.scroller);
        else if (_hidden && _view.scroller.Position <= 0) Slide(hide: false);
    }

    void StaticMoveBar(ListScroller list)
    {
        var (height, content) = (Rect.Area.Height, list.Area.Content);
        var offset = height + GapBelow - list.Padding.Top;
        // Within the first bar height the bar moves with the content. Further down it rests one
        // height from its origin, where Slide would hide it too.
        var scrolled = list.Position <= height ? content.AnchoredPosition.Y + offset : height;
        Rect.AnchoredPosition = Rect.AnchoredPosition with { Y = _originSelfPos + scrolled };
    }

    void DynamicMoveBar()
    {
        if (dynamicBarMode != DynamicBarMode.Anywhere || !_dragging) return;
        var speed = _view!.scroller.Speed;
        // A bar 130 high returns at any speed up to position 100. Beyond that it takes a speed of
        // 300 either way; slower drags change nothing.
        if (_view.scroller.Position <= Rect.Area.Height / NearTop || speed <= -TriggerSpeed) Slide(hide: false);
        else if (speed >= TriggerSpeed) Slide(hide: true);
    }

    void Slide(bool hide)
    {
        // Scrolling asks for the same state again and again; returning here lets the running slide
        // finish.
        if (hide == _hidden) return;
        _hidden = hide;
        Tween.KillAll(Rect);
        Rect.MoveYTo(_originSelfPos + (hide ? Rect.Area.Height : 0), SlideSeconds).With(Ease.OutCubic);
    }
}
