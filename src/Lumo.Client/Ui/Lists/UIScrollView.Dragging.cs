namespace Lumo;

public partial class UIScrollView : IBeginDrag, IDragging, IEndDrag
{
    const float PullDistance = 300, SettleSeconds = 0.2f, DriftSpeed = 20;
    const float GreatestBoost = 2, FastestBoostedSpeed = 8888, Slope = 1.7320509f;

    /// <summary>Flings of middling speed gain most.</summary>
    static readonly Curve Boost = new(
        new(0, 0, 0, 0), new(0.1f, 0.15f, Slope, Slope), new(0.4f, 1, 0, 0), new(0.66f, 0.66f, -Slope, -Slope),
        new(1, 0.1f, 0, 0));

    enum Pull { None, Begun, FarEnough }

    Vector2 _dragStart;
    Pull _pull;

    float Speed => scroller.Area.Velocity.Length();

    public void OnBeginDrag(PointerEvent e)
    {
        (_dragStart, _pull) = (e.Position, Pull.None);
        onBeginDragAction?.Invoke();
    }

    public void OnDrag(PointerEvent e)
    {
        if (!Ready || !enablePulldownRefresh || HeaderRoom > 0 || scroller.Position > 0) return;
        var distance = IsVertical ? _dragStart.Y - e.Position.Y : e.Position.X - _dragStart.X;
        var pull = distance > PullDistance ? Pull.FarEnough : distance > 0 ? Pull.Begun : Pull.None;
        if (pull == _pull) return;
        _pull = pull;
        if (!refreshStatus) return;
        refreshStatus.Object.Active = true;
        refreshStatus.OnStartDrag();
        if (pull == Pull.FarEnough) refreshStatus.OnShouldRelease();
    }

    public void OnEndDrag(PointerEvent e)
    {
        onEndDragAction?.Invoke();
        if (!Ready) return;
        if (scroller.Position > 0)
        {
            scroller.Area.Velocity *= 1 + (GreatestBoost - 1) * Boost.At(Speed / FastestBoostedSpeed);
        }

        if (_pull == Pull.FarEnough && scroller.Position == 0 && !loading) RefreshAfterPull();
        if (enablePulldownRefresh && refreshStatus && HeaderRoom == 0) refreshStatus.Object.Active = false;
        _pull = Pull.None;
    }

    /// <summary>The content moves back by the room that the header takes, so that nothing jumps.</summary>
    void RefreshAfterPull()
    {
        var content = scroller.Area.Content;
        var pulled = content.AnchoredPosition;
        LoadLatestData();
        if (!Alive || HeaderRoom == 0) return;
        content.AnchoredPosition = pulled + (IsVertical ? Vector2.UnitY : -Vector2.UnitX) * HeaderRoom;
        content.MoveTo(IsVertical ? pulled with { Y = 0 } : pulled with { X = 0 }, SettleSeconds);
    }
}
