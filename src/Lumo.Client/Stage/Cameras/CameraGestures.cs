namespace Lumo;

/// <summary>The three gestures of a rig. Drags without a length are left out; a zoom of 0 ends a pinch.</summary>
sealed class CameraGestures(Action<Vector2> revolve, Action<Vector2> move, Action<float> zoom)
{
    const float Stillness = 1e-10f;

    const int UsualFrames = 60;

    TouchManager? _source;

    /// <summary>For what turns by a step in each frame: it goes as far when frames are slow.</summary>
    public static Vector2 Step(Vector2 drag) => drag * (UsualFrames * TouchManager.FrameSeconds);

    public void Listen()
    {
        Stop();
        _source = TouchManager.Instance;
        _source.revolutionCallback += Revolve;
        _source.moveCallback += Move;
        _source.zoomCallback += Zoom;
    }

    public void Stop()
    {
        if (!_source) return;
        _source.revolutionCallback -= Revolve;
        _source.moveCallback -= Move;
        _source.zoomCallback -= Zoom;
    }

    void Revolve(Vector2 drag)
    {
        if (drag.LengthSquared() >= Stillness) revolve(drag);
    }

    void Move(Vector2 drag)
    {
        if (drag.LengthSquared() >= Stillness) move(drag);
    }

    void Zoom(float pinch) => zoom(pinch);
}
