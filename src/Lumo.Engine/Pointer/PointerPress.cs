namespace Lumo.Engine;

/// <summary>Delivers the events of one finger from its press to its release.</summary>
sealed class PointerPress
{
    const float DragThreshold = 10;

    /// <summary>So near to the last one, another press soon after it is the second half of a double click.</summary>
    const float DoubleDistance = 24;

    /// <summary>The last one that was no second half.</summary>
    static PointerPress? _last;

    readonly PointerEvent _event;
    readonly SceneObject? _firstHit;
    readonly PressTarget _target;
    readonly Half _half;
    SceneObject? _clickable, _dragged;
    bool _isDown;
    Moment _released = Moment.Never;

    /// <summary>The last release at its place: that of a later one, while somebody goes on pressing there.</summary>
    Moment _repeated = Moment.Never;

    static PointerPress() => Loop.OnReset(() => _last = null);

    PointerPress(int finger, Vector2 at)
    {
        _firstHit = HitTest.At(at, out var camera);
        _event = new PointerEvent { Id = finger, Position = at, PressPosition = at, Hit = _firstHit, Camera = camera };
        _target = new PressTarget(_firstHit);
        _half = !IsSoonAfterLast(at) ? Half.First
            : !_target.IsStill(_last!._target) ? Half.Astray
            : _last._released.IsJustNow ? Half.Second : Half.First;
    }

    /// <summary>Whoever goes on pressing has not seen yet what has come under the pointer in between.</summary>
    enum Half { First, Second, Astray }

    /// <summary>None while the module takes no events.</summary>
    public static PointerPress? Begin(int finger, Vector2 at)
    {
        if (!Ui.TakesPointers) return null;
        var press = new PointerPress(finger, at);
        if (!press.IsAstray) press.Down();
        return press;
    }

    /// <summary>A press there would be the second half of a double click.</summary>
    public static bool IsSoonAfterLast(Vector2 at) =>
        _last is { _event.Dragging: false } last && Vector2.Distance(at, last._event.Position) < DoubleDistance
        && last._repeated.IsJustNow;

    /// <summary>It reaches nothing, unless it becomes a drag.</summary>
    public bool IsAstray => _half == Half.Astray && !_event.Dragging;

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
        _released = _repeated = Moment.Now;
        if (_half != Half.First && !_event.Dragging) _last?._repeated = Moment.Now;
        var clicked = !_event.Dragging && _clickable != null && _target.IsMeantBy(_event, DragThreshold) ? _clickable : null;
        Up();
        Click(clicked);
        EndDrag();
    }

    /// <summary>Lets go of everything, without a click.</summary>
    public void Cancel()
    {
        Up();
        EndDrag();
    }

    /// <summary>The release will be no click.</summary>
    public void DropClick() => _clickable = null;

    void Down()
    {
        _isDown = true;
        if (_half == Half.First) _last = this;
        var selectable = Handlers.Nearest<Selectable>(_firstHit);
        if (selectable == null) Ui.Select(HitTest.IsShade(_firstHit) ? _firstHit : null);
        else if (selectable.Get<Selectable>()!.TakesFocus) Ui.Select(selectable);

        // A press that catches a flying list is not meant for the cell that happens to pass by, but the next one is.
        if (!ScrollArea.CatchAbove(_firstHit)) _clickable = _target.Clickable;
        else _last = null;
        var pressed = _target.Pressable;
        _event.Pressed = pressed.OrNull() ?? _clickable.OrNull() ?? Handlers.Nearest<IPointerUp>(_firstHit);
        Handlers.Send<IPointerDown>(pressed, _event, static (handler, e) => handler.OnPointerDown(e));
    }

    void Up()
    {
        if (!_isDown) return;
        _isDown = false;
        Handlers.Send<IPointerUp>(_event.Pressed, _event, static (handler, e) => handler.OnPointerUp(e));
    }

    void Click(SceneObject? clicked) => Handlers.Send<IPointerClick>(clicked, _event, _half == Half.First
        ? static (handler, e) => handler.OnPointerClick(e)
        : static (handler, e) =>
        {
            if (handler.CountsTwice) handler.OnPointerClick(e);
        });

    void EndDrag() => Handlers.Send<IEndDrag>(_dragged, _event, static (handler, e) => handler.OnEndDrag(e));

    void TryDrag()
    {
        var taker = DragTaker();
        if (taker == null) return;
        var atOnce = !IsAstray && Handlers.First<IDragClaim>(taker)?.AtOnce == true;
        if (!atOnce && Vector2.Distance(_event.Position, _event.PressPosition) < DragThreshold) return;
        if (IsAstray) Down();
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

    readonly record struct Moment(double Time, long Frame)
    {
        const double Seconds = 0.45;
        const int Frames = 4;

        public static Moment Never => new(double.NegativeInfinity, -Frames);

        public static Moment Now => new(Clock.Real, Clock.Frame);

        /// <summary>A frame that a click has kept busy may alone take longer than people do.</summary>
        public bool IsJustNow => Clock.Real < Time + Seconds || Clock.Frame < Frame + Frames;
    }
}
