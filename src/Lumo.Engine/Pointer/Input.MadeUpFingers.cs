namespace Lumo.Engine;

// Gestures read only touches, so the right button and the wheel play two fingers.
public static partial class Input
{
    const float PairGap = 120, PinchGap = 400, SmallestGap = 40;

    /// <summary>How far each finger moves for one notch, and at least in one frame.</summary>
    const float PinchPerNotch = 40, PinchPerFrame = 10;

    /// <summary>Above the numbers of real fingers, so that a press meanwhile is still finger 0.</summary>
    internal const int FirstMadeUp = 20;

    static (Finger? A, Finger? B) _pair, _pinch;
    static float _pinchLeft;

    static void TakeRightButton(TouchPhase phase, Vector2 at)
    {
        var half = new Vector2(PairGap / 2, 0);
        if (_pair is not ({ } a, { } b))
        {
            if (phase != TouchPhase.Began) return;
            if (MayPlayFingers(at)) _pair = AddPair(at, half);
            else if (Ui.TakesPointers) Handlers.AskForMenu(HitTest.At(at, out _), at);
            return;
        }

        a.MoveTo(at - half);
        b.MoveTo(at + half);
        if (phase is not (TouchPhase.Ended or TouchPhase.Cancelled)) return;
        a.Phase = b.Phase = phase;
        _pair = default;
    }

    static void TakeWheel(Vector2 at, Vector2 notches)
    {
        if (_pinch.A == null)
        {
            if (Ui.TakesPointers && Scroll(HitTest.At(at, out _), notches)) return;
            if (notches.Y == 0 || !MayPlayFingers(at)) return;
            _pinch = AddPair(at, new Vector2(PinchGap / 2, 0));
        }

        _pinchLeft += notches.Y * PinchPerNotch;
    }

    static bool Scroll(SceneObject? hit, Vector2 notches)
    {
        var sideways = new Vector2(-notches.Y, 0);
        if (KeyHeld(Key.Shift) && notches.X == 0) return Handlers.Wheel(hit, sideways);

        // Most mice have one wheel: where nothing scrolls up and down it moves rows.
        return Handlers.Wheel(hit, notches) || (notches.X == 0 && Handlers.Wheel(hit, sideways));
    }

    /// <summary>
    /// Not over a control; elsewhere they end the selection as real fingers do, which would hold the camera still.
    /// </summary>
    static bool MayPlayFingers(Vector2 at)
    {
        if (Fingers.Exists(static finger => !finger.Lifted) || !Ui.TakesPointers) return false;
        if (HitTest.IsOnControl(at)) return false;
        Ui.Select(null);
        return true;
    }

    static (Finger, Finger) AddPair(Vector2 at, Vector2 half)
    {
        var number = FirstMadeUp + Fingers.Count;
        PointerPosition = at;
        return (AddFinger(number, at - half, madeUp: true), AddFinger(number + 1, at + half, madeUp: true));
    }

    static void MovePinch()
    {
        if (_pinch is not ({ } a, { } b) || a.Phase == TouchPhase.Began) return;
        var most = MathF.Max(PinchPerFrame, MathF.Abs(_pinchLeft) / 4);
        var step = Math.Clamp(_pinchLeft, -most, most);
        if (step == 0 || b.Position.X - a.Position.X + 2 * step < SmallestGap)
        {
            a.Phase = b.Phase = TouchPhase.Ended;
            (_pinch, _pinchLeft) = (default, 0);
            return;
        }

        _pinchLeft -= step;
        a.MoveTo(a.Position - new Vector2(step, 0));
        b.MoveTo(b.Position + new Vector2(step, 0));
    }
}
