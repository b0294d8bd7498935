namespace Lumo.Engine;

public partial class TextInput : IDragging, IDragClaim, IWheel, IMenuOwner
{
    const float RepeatTime = 0.4f, RepeatDistance = 24;
    const int LinesPerNotch = 2, FramesPerEdgeStep = 4;

    /// <summary>The press that is selecting.</summary>
    PointerEvent? _held;
    (double Time, Vector2 Place, int Count) _presses;

    /// <summary>The word or paragraph of a double or triple press, which a drag extends by the same unit.</summary>
    (int Start, int End) _pressedUnit;

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        Begin();
        if (!Editing) return;
        SettleComposition();
        var repeats = Clock.Real - _presses.Time < RepeatTime
            && Vector2.Distance(e.Position, _presses.Place) < RepeatDistance;
        _presses = (Clock.Real, e.Position, repeats ? _presses.Count % 3 + 1 : 1);
        if (SelectAllOnFocus && _beganInFrame == Clock.Frame) return;
        _held = e;
        _pressedUnit = UnitAt(e.Position);
        SelectTo(e.Position, extend: Input.KeyHeld(Key.Shift));
    }

    public override void OnPointerUp(PointerEvent e)
    {
        base.OnPointerUp(e);
        _held = null;
    }

    public virtual void OnDrag(PointerEvent e)
    {
        if (_held != null) SelectTo(e.Position, extend: true);
    }

    public virtual bool OnWheel(Vector2 notches) =>
        Lines != LineType.Single && View.ScrollLines(-notches.Y * LinesPerNotch);

    /// <summary>Dragging up or down over a text that cannot be selected that way scrolls the page around it.</summary>
    bool IDragClaim.Claims(PointerEvent e)
    {
        var way = Vector2.Abs(e.Position - e.PressPosition);
        return Editing && _text.Length > 0 && (way.X >= way.Y || (!ReadOnly && View.LineCount > 1));
    }

    /// <summary>A selection stays, so that the menu can act on it.</summary>
    public void OnMenuAsked(Vector2 screen)
    {
        Activate();
        if (!Editing) return;
        SettleComposition();
        var (line, x) = View.PlaceAt(screen);
        if (From == To) MoveInLine(line, x, extend: false);
        MenuAsked.Invoke();
    }

    /// <summary>A pointer that rests beyond the edge goes on selecting while the text scrolls by.</summary>
    void FollowHeldPointer()
    {
        if (_held is not { Dragging: true } e || Clock.Frame % FramesPerEdgeStep != 0) return;
        var isOutside = Viewport.ScreenToLocal(e.Position, out var local) && !Viewport.Area.Contains(local);
        if (isOutside) SelectTo(e.Position, extend: true);
    }

    void SelectTo(Vector2 screen, bool extend)
    {
        if (_presses.Count == 1)
        {
            var (line, x) = View.PlaceAt(screen);
            MoveInLine(line, x, extend);
            return;
        }

        var (start, end) = UnitAt(screen);
        if (start < _pressedUnit.Start) SetSelection(_pressedUnit.End, start);
        else SetSelection(_pressedUnit.Start, end);
    }

    (int Start, int End) UnitAt(Vector2 screen)
    {
        var (line, x) = View.PlaceAt(screen);
        var index = Math.Min(View.IndexInLine(line, x), _text.Length);
        if (_presses.Count == 3) return TextSteps.ParagraphAt(_text, index);

        // The nearest gap may lie behind the character under the pointer.
        var caret = View.CaretAt(index, atLineEnd: false);
        var behind = caret.X > x || View.LineOf(index, false) > line || (index < _text.Length && _text[index] == '\n');
        return TextSteps.WordAt(_text, behind ? TextSteps.Previous(_text, index) : index);
    }
}
