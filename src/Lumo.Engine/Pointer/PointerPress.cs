namespace Lumo.Engine;

/// <summary>Delivers the events of one finger from its press to its release.</summary>
sealed class PointerPress
{
    const float DragThreshold = 10;

    readonly PointerEvent _event;
    readonly SceneObject? _firstHit;
    SceneObject? _clickable, _dragged;
    bool _isDown = true;

    PointerPress(int finger, Vector2 at)
    {
        _firstHit = HitTest.At(at, out var camera);
        _event = new PointerEvent { Id = finger, Position = at, PressPosition = at, Hit = _firstHit, Camera = camera };
    }

    /// <summary>None while the module takes no events.</summary>
    public static PointerPress? Begin(int finger, Vector2 at)
    {
        if (!Ui.TakesPointers) return null;
        var press = new PointerPress(finger, at);
        press.Down();
        return press;
    }

    public void Move(Vector2 to)
    {
        _event.Delta = to - _event.Position;
        _event.Position = to;
        if (_event.Delta == Vector2.Zero) return;
        _event.Hit = HitTest.At(to, out _);
        if (!_event.Dragging) TryDrag();
        Handlers.Send<IDragging>(_dragged, _event, static (handler, e) => handler.OnDrag(e));
    }

    public void Release(Vector2 at)
    {
        Move(at);
        _event.Hit = HitTest.At(at, out _);
        var clicked = !_event.Dragging && Handlers.Nearest<IPointerClick>(_event.Hit) == _clickable;
        Up();
        if (clicked) Handlers.Send<IPointerClick>(_clickable, _event, static (handler, e) => handler.OnPointerClick(e));
        EndDrag();
    }

    /// <summary>Lets go of everything, without a click.</summary>
    public void Cancel()
    {
        Up();
        EndDrag();
    }

    void Down()
    {
        var selectable = Handlers.Nearest<Selectable>(_firstHit);
        if (selectable == null || selectable.Get<Selectable>()!.TakesFocus) Ui.Select(selectable);

        // A press that catches a flying list is not meant for the cell that happens to pass by.
        _clickable = ScrollArea.CatchAbove(_firstHit) ? null : Handlers.Nearest<IPointerClick>(_firstHit);
        var pressed = Handlers.Nearest<IPointerDown>(_firstHit);
        _event.Pressed = pressed.OrNull() ?? _clickable.OrNull() ?? Handlers.Nearest<IPointerUp>(_firstHit);
        Handlers.Send<IPointerDown>(pressed, _event, static (handler, e) => handler.OnPointerDown(e));
    }

    void Up()
    {
        if (!_isDown) return;
        _isDown = false;
        Handlers.Send<IPointerUp>(_event.Pressed, _event, static (handler, e) => handler.OnPointerUp(e));
    }

    void EndDrag() => Handlers.Send<IEndDrag>(_dragged, _event, static (handler, e) => handler.OnEndDrag(e));

    void TryDrag()
    {
        var taker = DragTaker();
        if (taker == null) return;
        var atOnce = Handlers.First<IDragClaim>(taker)?.AtOnce == true;
        if (!atOnce && Vector2.Distance(_event.Position, _event.PressPosition) < DragThreshold) return;
        (_dragged, _event.Dragging) = (taker, true);
        Handlers.Send<IBeginDrag>(taker, _event, static (handler, e) => handler.OnBeginDrag(e));
        if (taker != _event.Pressed) Up();
    }

    /// <summary>The nearest handler that wants this drag, else the nearest at all.</summary>
    SceneObject? DragTaker()
    {
        var nearest = Handlers.Nearest<IDragging>(_firstHit);
        for (var o = nearest; o != null; o = Handlers.Nearest<IDragging>(Handlers.Above(o)))
        {
            if (Handlers.First<IDragClaim>(o)?.Claims(_event) != false) return o;
        }

        if (nearest == null) nearest = Handlers.Nearest<IBeginDrag>(_firstHit);
        return nearest != null ? nearest : Handlers.Nearest<IEndDrag>(_firstHit);
    }
}
