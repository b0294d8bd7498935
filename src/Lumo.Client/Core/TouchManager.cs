/*
 * Reads the touches once a frame, sorts them by count and by how two fingers move against each
 * other, and hands the result to the callbacks. OnFrame first zeroes the three public deltas, so
 * they hold only what this frame found. A stick reported through SetUseStick takes its finger out
 * of the gestures. Pinches pass through a short history, which the other gestures empty so that
 * the next pinch starts softly again.
 */
namespace Lumo;

/// <summary>
/// Turns touches into the gestures of the stage cameras: one finger orbits, two fingers move or zoom.
/// </summary>
public class TouchManager : MonoSingleton<TouchManager>
{
    const float OrbitScale = 0.01f, MoveScale = 0.25f, FirstZoomShare = 0.355f, SmallestPinch = 1.5f;

    // Limits for the dot product of the two fingers' movements, in pixels squared.
    const float OpposedBelow = -0.5f, TogetherAbove = 0.8f;

    public SingleMoveCall? revolutionCallback;
    public DoubleMoveCall? moveCallback;
    public DoubleZoomCall? zoomCallback;

    /// <summary>While off, every callback hears zero in every frame.</summary>
    public bool IsUse = true;

    /// <summary>
    /// How many zoom values the mean spans; at least 1, since Smooth drops the oldest on reaching
    /// it.
    /// </summary>
    public int averageCount = 3;

    /// <summary>
    /// Holds means already smoothed, oldest first and all of one sign.
    /// </summary>
    readonly List<float> _zoomWeight = [];
    int _fingerID = -1;

    public delegate void SingleMoveCall(Vector2 delta);

    public delegate void DoubleMoveCall(Vector2 delta);

    public delegate void DoubleZoomCall(float delta);

    /// <summary>Pixels per second.</summary>
    public Vector2 singleMoveDelta { get; private set; }

    /// <summary>
    /// Pixels of this frame, not per second: two fingers moving 8 each give 16 * 0.25 = 4.
    /// </summary>
    public Vector2 doubleMoveDelta { get; private set; }

    /// <summary>
    /// Positive while the fingers spread, negative while they close.
    /// </summary>
    public float doubleZoomDelta { get; private set; }

    public bool UseJoySticker { get; private set; }

    /// <summary>Also while time stands still.</summary>
    internal static float FrameSeconds => Clock.Delta > 0 ? Clock.Delta : Clock.RealDelta;

    /// <summary>While a finger holds a stick, only a second finger orbits.</summary>
    public void SetUseStick(bool inUse, int fingerId) => (UseJoySticker, _fingerID) = (inUse, fingerId);

    public bool GetTouchDown(int index) => IsLast(index, TouchPhase.Began);

    public bool GetTouchUp(int index) => IsLast(index, TouchPhase.Ended);

    public bool GetTouch(int index) =>
        index >= 0 && index < Input.TouchCount
        && Input.GetTouch(index).Phase is TouchPhase.Began or TouchPhase.Moved or TouchPhase.Stationary;

    protected override void OnFrame()
    {
        (singleMoveDelta, doubleMoveDelta, doubleZoomDelta) = (default, default, 0);
        if (!IsUse)
        {
            revolutionCallback?.Invoke(default);
            moveCallback?.Invoke(default);
            zoomCallback?.Invoke(0);
            return;
        }

        // Here the callbacks hear nothing, not even zero. A held stick lets touches through
        // although the UI has a selection.
        if ((Ui.Selected && !UseJoySticker) || !Camera.Main) return;
        if (UseJoySticker) ReadBesideStick();
        else if (Input.TouchCount == 1) ReadOne(Input.GetTouch(0));
        else if (Input.TouchCount == 2) ReadTwo(Input.GetTouch(0), Input.GetTouch(1));
    }

    /// <summary>
    /// True just for the last touch in the list: with two fingers down, index 0 gives false.
    /// </summary>
    static bool IsLast(int index, TouchPhase phase) =>
        index >= 0 && Input.TouchCount == index + 1 && Input.GetTouch(index).Phase == phase;

    void ReadBesideStick()
    {
        _zoomWeight.Clear();
        // Touch 1 orbits unless it holds the stick; then touch 0 does.
        if (Input.TouchCount == 2) Orbit(Input.GetTouch(Input.GetTouch(1).Finger == _fingerID ? 0 : 1));
    }

    void ReadOne(Touch touch)
    {
        _zoomWeight.Clear();
        if (touch.Phase != TouchPhase.Ended) Orbit(touch);
    }

    void ReadTwo(Touch touch1, Touch touch2)
    {
        if (touch1.Phase != TouchPhase.Moved && touch2.Phase != TouchPhase.Moved) return;
        var agreement = Vector2.Dot(touch1.Delta, touch2.Delta);
        // Movements (3,0) and (-2,0) give -6, a pinch; (3,0) and (2,0) give 6, a move. Near zero,
        // as with one finger resting, nothing happens.
        if (agreement < OpposedBelow) Pinch(touch1, touch2);
        else if (agreement > TogetherAbove) Move(touch1.Delta + touch2.Delta);
    }

    void Orbit(Touch touch)
    {
        // Divided by time so that orbiting doesn't depend on the frame rate.
        singleMoveDelta = touch.Delta / FrameSeconds;
        revolutionCallback?.Invoke(singleMoveDelta * OrbitScale);
    }

    void Move(Vector2 sum)
    {
        _zoomWeight.Clear();
        doubleMoveDelta = sum * MoveScale;
        moveCallback?.Invoke(doubleMoveDelta);
    }

    void Pinch(Touch touch1, Touch touch2)
    {
        var amount = App.Global.RoundFun((touch1.Delta.Length() + touch2.Delta.Length()) / 2, 3);
        if (amount <= SmallestPinch) return;

        var across = touch2.Position - touch1.Position;
        // With fingers at x = 100 and 300, movements of +4 and -4 give 800 and -800, so they are
        // closing.
        var closing = Vector2.Dot(across, touch1.Delta) > 0 && Vector2.Dot(across, touch2.Delta) < 0;
        doubleZoomDelta = Smooth(closing ? -amount : amount);
        zoomCallback?.Invoke(doubleZoomDelta);
    }

    /// <summary>Starts softly, also after a change of direction, and then follows the running mean.</summary>
    float Smooth(float amount)
    {
        // A negative product means the direction has turned; old values would drag the zoom the
        // wrong way.
        if (_zoomWeight.Count > 0 && _zoomWeight[0] * amount < 0) _zoomWeight.Clear();
        if (_zoomWeight.Count == averageCount) _zoomWeight.RemoveAt(0);
        _zoomWeight.Add(_zoomWeight.Count == 0 ? amount * FirstZoomShare : amount);
        // The mean replaces the raw value, so later means build on it: 10 and 10 give 3.55, then
        // 6.775.
        return _zoomWeight[^1] = MathUtility.CalculateAverage(_zoomWeight);
    }
}
