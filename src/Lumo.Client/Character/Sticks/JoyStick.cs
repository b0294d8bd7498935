using Lumo.App.Panel;

namespace Lumo.Character;

/// <summary>
/// The stick that walks the own avatar. It comes to the finger that presses it, and belongs to that finger alone; the
/// arrow keys, or W, A, S and D, push it as well.
/// </summary>
public class JoyStick : Component, IPointerDown, IPointerUp, IDragging
{
    const float ArriveSeconds = 0.15f, ReturnSeconds = 0.1f, GrowSeconds = 0.25f, SettleSeconds = 0.15f;
    const float FirstSize = 0.7f, LargestSize = 1.1f;

    /// <summary>From this share of its way on, the ring shrinks as the finger goes on.</summary>
    const float FullSizeShare = 0.5f;

    /// <summary>A shorter push, in shares of the radius, is none.</summary>
    public float deadzoneRadiusPercentage = 0.1f;

    /// <summary>How far the finger can push it.</summary>
    public float maxRadius = 120;

    public Direction activatedAxis = Direction.Horizontal | Direction.Vertical;

    /// <summary>It jumps to where the finger lands; else it stays where it is.</summary>
    public bool dynamic = true;

    /// <summary>What shows at rest, in an object that glides to the finger; and the ring that shows there.</summary>
    public RectNode handle, backGround;

    /// <summary>Shows upwards, and is turned to where the avatar walks.</summary>
    public RectNode direction;

    readonly OwnSteering _steering = new();
    PointerEvent? _finger;

    /// <summary>The current one before a finger took this one.</summary>
    JoyStick? _usual;

    Vector2 _push, _rest;
    bool _byKeys;

    /// <summary>The keys that are held steer no more.</summary>
    static bool _keysRest;

    static JoyStick() => Loop.OnReset(() => (CurrentJoyStick, _keysRest) = (null, false));

    [Flags]
    public enum Direction { Horizontal = 1, Vertical = 2 }

    /// <summary>That of the panel on screen, which sets it, unless a finger has another one.</summary>
    public static JoyStick? CurrentJoyStick
    {
        get => field.OrNull();
        set;
    }

    public bool IsDraging => _finger != null;

    RectNode Holder => (RectNode)handle.Parent!;

    /// <summary>Something else takes the avatar over: the finger must lift and press again to steer.</summary>
    public static void StopCurrent() => CurrentJoyStick.OrNull()?.Stop();

    /// <summary>The same, and keys must be released and pressed again too.</summary>
    public static void HaltCurrent()
    {
        StopCurrent();
        _keysRest = true;
    }

    /// <summary>The server may not have heard that a push began, as the link was lost.</summary>
    public static void RepeatPress()
    {
        if (CurrentJoyStick.OrNull() is { } stick && (stick._finger != null || stick._byKeys)) stick._steering.Press();
    }

    public void Stop()
    {
        if (_finger != null || _byKeys) Rest();
    }

    /// <summary>For a panel that hands its own press on to the stick; so the next two.</summary>
    public void PanelOnPointerDown(PointerEvent e)
    {
        if (_finger != null || e.Id < 0) return;
        Stop();
        StopCurrent();
        (_finger, _usual, CurrentJoyStick) = (e, CurrentJoyStick, this);
        TouchManager.Instance.SetUseStick(true, e.Id);
        Rect.ScreenToLocal(e.PressPosition, out var place);
        Take(dynamic ? place : _rest);
    }

    public void PanelOnDrag(PointerEvent e)
    {
        if (e == _finger) Push(e.Position - e.PressPosition);
    }

    public void PanelOnPointerUp(PointerEvent e)
    {
        if (e == _finger) Rest();
    }

    public void OnPointerDown(PointerEvent e) => PanelOnPointerDown(e);

    public void OnDrag(PointerEvent e) => PanelOnDrag(e);

    public void OnPointerUp(PointerEvent e) => PanelOnPointerUp(e);

    protected override void OnCreated() => _rest = PlaceOf(backGround);

    protected override void OnFrame()
    {
        if (_finger == null) ReadKeys();
        if (_finger == null && !_byKeys) return;
        var amount = _push / maxRadius;
        _steering.Push(amount.Length() < deadzoneRadiusPercentage ? Vector2.Zero : amount);
    }

    protected override void OnDisabled() => Stop();

    protected override void OnPaused(bool paused)
    {
        if (paused) Stop();
    }

    static Vector2 PlaceOf(Node node) => new(node.LocalPosition.X, node.LocalPosition.Y);

    static void Put(Node node, Vector2 place) => node.LocalPosition = new Vector3(place, 0);

    static void Stop(Node node) => Tween.KillAll(node);

    static Tween Glide(Node node, Vector2 place, float seconds) =>
        Tween.To(() => PlaceOf(node), at => Put(node, at), place, seconds, node);

    void ReadKeys()
    {
        var keys = new Vector2(Input.Axis("Horizontal"), Input.Axis("Vertical"));
        _keysRest &= keys != Vector2.Zero;
        var isCurrent = CurrentJoyStick == null || CurrentJoyStick == this;
        if (keys == Vector2.Zero || _keysRest || !isCurrent || UIDialogManager.Instance.IsAsking || OwnSteering.Rides)
        {
            Stop();
            return;
        }

        if (!_byKeys)
        {
            _byKeys = true;
            Take(_rest);
        }

        Push(Vector2.Normalize(keys) * maxRadius);
    }

    void Take(Vector2 place)
    {
        Stop(Holder);
        Stop(backGround);
        Put(backGround, place);
        Put(direction, place);
        Glide(Holder, place, ArriveSeconds).OnDone(ShowRing);
        backGround.LocalScale = new Vector3(FirstSize);
        backGround.ScaleTo(new Vector3(LargestSize), GrowSeconds).Delay(ArriveSeconds)
            .OnDone(() => backGround.ScaleTo(Vector3.One, SettleSeconds));
        _steering.Press();
    }

    void ShowRing() => (handle.Object.Active, backGround.Object.Active) = (false, true);

    void Push(Vector2 offset)
    {
        var length = Math.Min(offset.Length(), maxRadius);
        _push = offset == Vector2.Zero ? offset : Vector2.Normalize(offset) * length;
        if (!activatedAxis.HasFlag(Direction.Horizontal)) _push.X = 0;
        if (!activatedAxis.HasFlag(Direction.Vertical)) _push.Y = 0;

        var threshold = CharacterManager.Instance.GetController().OrNull()?.movementController.OrNull()
            ?.moveActivationThreshold ?? 0;
        var walks = length / maxRadius >= threshold && _push != Vector2.Zero;
        direction.Object.Active = walks;
        if (!walks) return;
        Stop(backGround);
        direction.LocalAngles = new Vector3(0, 0, float.RadiansToDegrees(MathF.Atan2(-_push.X, _push.Y)));
        backGround.LocalScale = direction.LocalScale =
            new Vector3(Math.Min(FullSizeShare * maxRadius / length, 1));
    }

    void Rest()
    {
        Stop(Holder);
        Stop(backGround);
        Glide(Holder, _rest, ReturnSeconds);
        Put(backGround, _rest);
        backGround.LocalScale = direction.LocalScale = Vector3.One;
        (backGround.Object.Active, direction.Object.Active, handle.Object.Active) = (false, false, true);
        TouchManager.Instance.OrNull()?.SetUseStick(false, 0);
        if (_finger != null && CurrentJoyStick == this) CurrentJoyStick = _usual;
        (_finger, _push, _byKeys) = (null, Vector2.Zero, false);
        _steering.Release();
    }
}
