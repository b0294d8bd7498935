namespace Lumo.Character;

/// <summary>A plain stick that adds up how far it is pushed and reports that twenty times a second.</summary>
public class LumoJoyStick : Component, IPointerDown, IPointerUp
{
    const float Interval = 0.05f, KnobReach = 150, FullPush = 300, LeastPush = 0.02f, MostPush = 3;

    /// <summary>What it reports for the release.</summary>
    const float LastPush = 0.1f;

    public RectNode background, center;

    Action<bool, float, float>? _callback;
    PointerEvent? _finger;
    Vector2 _sum;
    Vector3 _rest;
    float _waited;

    /// <param name="callback">Whether it is held, and the offsets since the last report.</param>
    public void Init(Action<bool, float, float> callback) => _callback = callback;

    /// <summary>A push of this strength in a direction; its larger part gets all of it.</summary>
    public static Vector2 CalculateOffset(float x, float y, float multiple)
    {
        var larger = Math.Max(Math.Abs(x), Math.Abs(y));
        return larger == 0 ? Vector2.Zero : new Vector2(x, y) * (multiple / larger);
    }

    public void OnPointerDown(PointerEvent e)
    {
        if (_finger != null) return;
        (_finger, _rest, _waited) = (e, center.LocalPosition, Interval);
        TouchManager.Instance.SetUseStick(true, e.Id);
        OnFrame();
    }

    public void OnPointerUp(PointerEvent e)
    {
        if (e != _finger) return;
        var push = Offset();
        _sum += CalculateOffset(push.X, push.Y, LastPush);
        center.LocalPosition = _rest;
        _finger = null;
        TouchManager.Instance.SetUseStick(false, 0);
        Ui.Select(null);
        Report(held: false);
    }

    protected override void OnFrame()
    {
        if (_finger == null) return;
        var push = Offset();
        var length = push.Length();
        center.LocalPosition =
            _rest + (length == 0 ? default : new Vector3(push * (Math.Min(length, KnobReach) / length), 0));
        _sum += CalculateOffset(push.X, push.Y, MathUtility.Map(length, 0, FullPush, LeastPush, MostPush, true));
        _waited += Clock.Delta;
        if (_waited > Interval) Report(held: true);
    }

    Vector2 Offset()
    {
        background.ScreenToLocal(_finger!.Position, out var at);
        return at - new Vector2(_rest.X, _rest.Y);
    }

    void Report(bool held)
    {
        _callback?.Invoke(held, _sum.X, _sum.Y);
        (_sum, _waited) = (Vector2.Zero, 0);
    }
}
