using Lumo.App.Produce;
using Lumo.Character;
using Lumo.Interaction;
using static Lumo.CameraDirector;

namespace Lumo;

/// <summary>
/// Goes with the own avatar through a shared world. One finger circles the avatar, two fingers zoom, from the whole
/// body to the face.
/// </summary>
public class WorldCamHelper : CameraHelperBase, IOrbitInput, IWorldCamera
{
    const float Middle = 0.5f, AboveSheet = 0.24f, FrameSeconds = 1, ResetBlend = 0.1f;

    /// <summary>Metres above the head for the hair.</summary>
    const float HairRoom = 0.15f;

    /// <summary>A popup as high as this takes the lower part of the picture.</summary>
    const float HighPopup = 301;

    /// <summary>Where the second key of <see cref="_zoomWeight"/> lies between nearest and farthest.</summary>
    const float SecondKey = 0.6f;

    /// <summary>Metres above the ground below which the camera does not go, and above the eyes at the least.</summary>
    const float LeastHeight = 0.1f;

    /// <summary>From the eyes down to the chest, which no railing may hide either, as a share of the whole height.</summary>
    const float ChestDepth = 0.16f;

    /// <summary>Degrees from behind somebody's back at which they don't hide who stands before them.</summary>
    const float PastBack = 85;

    /// <summary>The same on a seat: past its backrest, and so that two side by side don't hide each other.</summary>
    const float PastBackrest = 125;

    /// <summary>The same in a cabin, whose side would fill half of the picture.</summary>
    const float OverBench = 165;

    /// <summary>The same in a circle, where one looks over the own shoulder at those who sit beside and opposite.</summary>
    const float OverShoulder = 20;

    /// <summary>Metres aside from which on there is company on one side only. With some on both, the view stays.</summary>
    const float OneSided = 0.7f;

    /// <summary>Metres aside to the middle of a bench from which on there is another place on that side.</summary>
    const float SharedSeat = 0.2f;

    /// <summary>How far the own avatar goes aside or down for a partner at the most, as a share of the picture.</summary>
    const float MostRoom = 0.25f;

    /// <summary>Metres within which a partner is still with the own avatar.</summary>
    const float Beside = 1.2f;

    /// <summary>Where the avatar stands across the picture, by the camera's distance; at least three keys.</summary>
    public Curve _zoomWeight;

    /// <summary>The field of view as a share of 90 degrees, from nearest to farthest.</summary>
    public Curve _fOVCurve;

    /// <summary>The share of <see cref="_zoomWeight"/> that is taken away.</summary>
    public float targetGroupPOIWeight;

    /// <summary>Metres over which the view rises from the body to the face.</summary>
    public float _focusRange = 0.3f;

    public float _smoothDeltaTimeMultiplier = 10, _zoomSensitivity = 0.008f;
    public float _rotateXSensitivity = 0.02f, _rotateYSensitivity = 0.02f;
    public float _baseHeight = 4, _baseRadius = 2.7f, _minRadius = 1, _maxRadius = 2.7f;

    /// <summary>Who sat in the own circle when somebody last sat down there, the own avatar too.</summary>
    readonly List<LumoCharaCon> _circle = [];

    float _targetRadius = 2.7f, _bodyWeight = 1;

    /// <summary>How far the avatar has gone up to make way for a popup, 0 to 1.</summary>
    float _raised;

    Vector2 _input;
    Tween? _framing, _weighing, _circling;
    InteractionPlayerController? _partner;

    public OrbitCamera cmFreeLook => (OrbitCamera)_cineCamera;

    public Node? eyeLevel
    {
        get => field.OrNull();
        set;
    }

    public float minRadius
    {
        set
        {
            _minRadius = value;
            float[] times = [value, Maths.Lerp(value, _maxRadius, SecondKey), _maxRadius];
            for (var i = 0; i < times.Length; i++) _zoomWeight.Keys[i] = _zoomWeight.Keys[i] with { Time = times[i] };
        }
    }

    CameraGestures Gestures => field ??= new(Revolve, static _ => { }, Zoom);

    float Radius
    {
        get => cmFreeLook.Orbits[1].Radius;
        set => cmFreeLook.Orbits[1] = new Orbit(0, value);
    }

    float Smoothing => Clock.SmoothDelta * _smoothDeltaTimeMultiplier;

    public void Show() => Director.SetCameraStatus(CameraStatus.World, 0);

    /// <summary>Behind the back of somebody who faces this yaw.</summary>
    public void SetCameraAngle(float angle)
    {
        _targetRadius = Radius = _baseRadius;
        (cmFreeLook.Level, cmFreeLook.Heading) = (Middle, angle);
    }

    /// <summary>Keeps the avatar in the part of the picture that a popup of this height leaves free.</summary>
    public void ScreenYTween(float popWindowHeight)
    {
        _framing?.Kill();
        _framing = Tween.To(() => _raised, raised => _raised = raised, popWindowHeight < HighPopup ? 0 : 1, FrameSeconds, this)
            .With(Ease.InOutQuad);
    }

    /// <summary>A seated avatar is looked at in the face.</summary>
    /// <param name="bench">What the avatar sits on. It stands in the middle of its seats.</param>
    public void UseSeat(bool use, Node? bench)
    {
        _weighing?.Kill();
        _weighing = Tween.To(() => _bodyWeight, weight => _bodyWeight = weight, use ? 0 : 1, FrameSeconds, this)
            .With(Ease.InOutQuad);
        _circling?.Kill();
        if (use) LookAtSeat(bench);
    }

    public void ShowPair(bool asked)
    {
        if (CharacterManager.Instance.GetController().OrNull() is not { } avatar) return;
        CircleTo(avatar, asked ? PastBack : -PastBack);
    }

    public void ShowRider(Node cabin)
    {
        if (CharacterManager.Instance.GetController().OrNull() is not { } avatar) return;
        var aside = Maths.DeltaAngle(avatar.Node.Angles.Y, cmFreeLook.Heading);
        var outside = Vector3.Dot(avatar.Node.Position - cabin.Position, avatar.Node.Right);
        if (Math.Abs(aside) < OverBench || outside * aside < 0) CircleTo(avatar, MathF.CopySign(OverBench, outside));
    }

    public void ZoomMoveCheck()
    {
        var least = _baseRadius / 2;
        if (_targetRadius < least) _targetRadius = Maths.Lerp(_targetRadius, least, 2 * Clock.Delta);
    }

    /// <summary>Each movement is handed out once.</summary>
    public float GetAxisValue(int axis)
    {
        if (axis is not (0 or 1)) return 0;
        var value = _input[axis];
        _input[axis] = 0;
        return value;
    }

    public override void ResetToEnter() => StartOver(static () => CameraStatus.World, ResetBlend).Forget();

    protected override void OnEnabled()
    {
        Gestures.Listen();
        cmFreeLook.Input = this;
        if (Radius == 0) Radius = _targetRadius;
        _raised = 0;
        OnFrame();
    }

    protected override void OnFrame()
    {
        var avatar = CharacterManager.Instance.GetController();
        if (eyeLevel && avatar && !avatar.IsLoading) UpdateZoom(avatar);
        SetScreenY(Maths.Lerp(Middle, Math.Clamp(HeightOfHead(), AboveSheet, Middle), _raised));
        LookIntoCabin();
        var room = RoomForPartner();
        UpdateXOffset(room.X);
        UpdateDrop(room.Y);
    }

    protected override void OnDisabled()
    {
        Gestures.Stop();
        SetScreenX(Middle);
    }

    void LookAtSeat(Node? bench)
    {
        if (CharacterManager.Instance.GetController().OrNull() is not { } avatar) return;
        var aside = Maths.DeltaAngle(avatar.Node.Angles.Y, cmFreeLook.Heading);
        if (CharacterBubbleManager.Instance.ChatPointID != 0)
        {
            _circle.Clear();
            _circle.AddRange(CharacterManager.Instance.GetControllers().FindAll(SitsInCircle));
            var company = CompanyAside(avatar);
            CircleTo(avatar, MathF.CopySign(OverShoulder, Math.Abs(company) > OneSided ? company : aside));
        }
        else
        {
            // From the other side the camera would stand where somebody else may sit down, who is then hidden.
            var other = bench == null ? 0 : Vector3.Dot(bench.Position - avatar.Node.Position, avatar.Node.Right);
            var side = Math.Abs(other) > SharedSeat ? other : aside;
            if (Math.Abs(aside) < PastBackrest || side * aside < 0) CircleTo(avatar, MathF.CopySign(PastBackrest, side));
        }
    }

    /// <summary>Metres to the right of the own avatar, added up over who sits in its circle. Others may stand nearer.</summary>
    float CompanyAside(LumoCharaCon avatar) =>
        _circle.Sum(other => Vector3.Dot(other.Node.Position - avatar.Node.Position, avatar.Node.Right));

    static bool SitsInCircle(LumoCharaCon avatar) =>
        CharacterBubbleManager.Instance.ChatPointID is not 0 and var circle
        && WorldManager.Instance.GetPlayer((ulong)avatar.UserId)?.SitsOn(circle) == true;

    /// <summary>To so many degrees from behind the avatar's back, together with what a finger does meanwhile.</summary>
    void CircleTo(LumoCharaCon avatar, float degrees)
    {
        _circling?.Kill();
        var (circled, way) = (0f, Maths.DeltaAngle(cmFreeLook.Heading, avatar.Node.Angles.Y + degrees));
        _circling = Tween.To(() => circled, Circle, way, FrameSeconds, this).With(Ease.InOutQuad);

        void Circle(float angle)
        {
            cmFreeLook.Heading += angle - circled;
            circled = angle;
        }
    }

    void UpdateZoom(LumoCharaCon avatar)
    {
        Radius = Maths.Lerp(Radius, _targetRadius, Smoothing);
        if (cmFreeLook.AimGroup.OrNull()?.Members is [var body, var head, ..])
        {
            body.Weight = Maths.Lerp(0, _bodyWeight, Maths.Share(_minRadius, _minRadius + _focusRange, Radius));
            head.Weight = 1 - body.Weight;
        }

        cmFreeLook.Fov = 90 * _fOVCurve.At((Radius - _minRadius) / (_maxRadius - _minRadius));
        var highest = _baseHeight + _maxRadius - _baseRadius;
        var top = Math.Clamp(_baseHeight + Radius - _baseRadius, LeastHeight, highest);
        cmFreeLook.Orbits[0] = cmFreeLook.Orbits[0] with { Height = top };
        var height = avatar.assetController!.characterBodyInfo.Height;
        cmFreeLook.SightRise = -ChestDepth * height;
        var bottom = LeastHeight - height;
        cmFreeLook.Orbits[2] = cmFreeLook.Orbits[2] with { Height = bottom };
    }

    void UpdateXOffset(float room)
    {
        var goal = _zoomWeight.At(Radius - cmFreeLook.PulledIn) * (1 - targetGroupPOIWeight) - room;
        SetScreenX(Maths.Lerp(cmFreeLook.Rigs[1].AimScreen.X, goal, Smoothing));
    }

    /// <summary>Above a popup there is room for the own head and no more, so a higher one takes its place.</summary>
    void UpdateDrop(float room) =>
        cmFreeLook.Shift = new(0, Maths.Lerp(cmFreeLook.Shift.Y, -_raised * room, Smoothing));

    /// <summary>
    /// From where the camera puts what it aims at up to the own crown, as a share of the picture: much from close by, as before
    /// a wall.
    /// </summary>
    float HeightOfHead() =>
        CharacterManager.Instance.GetController().OrNull() is { IsLoading: false } own && Camera.Main.OrNull() is { } camera
            ? Crown(own, camera).Y - cmFreeLook.Shift.Y - (1 - cmFreeLook.Rigs[1].AimScreen.Y) : 0;

    static Vector3 Crown(LumoCharaCon avatar, Camera camera) => camera.ToViewport(
        avatar.Node.Position + (avatar.assetController!.characterBodyInfo.Height + HairRoom) * Vector3.UnitY);

    /// <summary>
    /// Half the way to who does something with the own avatar or sits beside it, and how much higher that head is: both are
    /// in the picture until one of them goes.
    /// </summary>
    Vector2 RoomForPartner()
    {
        var own = CharacterManager.Instance.GetController().OrNull()?.interactionController;
        if (own.OrNull()?.ActsWithOther == true) _partner = own!.receiverController as InteractionPlayerController;
        else if (own.OrNull()?.IsStateSwitch == true && !_partner)
            _partner = CharacterManager.Instance.GetNeighbour(own!.CharaCon, Beside).OrNull()?.interactionController;
        if (!own || Camera.Main.OrNull() is not { } camera) return default;
        if (CharacterBubbleManager.Instance.ChatPointID != 0) return new(RoomForCircle(own!.CharaCon, camera), 0);
        if (_partner.OrNull() is not { } partner) return default;
        if (Vector3.Distance(partner.Node.Position, own.Node.Position) > Beside)
        {
            _partner = null;
            return default;
        }

        var apart = Crown(partner.CharaCon, camera) - Crown(own.CharaCon, camera);
        return new(Math.Clamp(apart.X / 2, -MostRoom, MostRoom), Math.Clamp(apart.Y, 0, MostRoom));
    }

    /// <summary>How far the own avatar goes aside for all in its circle to be in the picture.</summary>
    float RoomForCircle(LumoCharaCon own, Camera camera)
    {
        var left = camera.ToViewport(own.Node.Position).X;
        var right = left;
        foreach (var other in _circle)
        {
            if (!other || !SitsInCircle(other)) continue;
            var place = camera.ToViewport(other.Node.Position).X;
            (left, right) = (Math.Min(left, place), Math.Max(right, place));
        }

        return Math.Clamp((left + right) / 2 - cmFreeLook.Rigs[1].AimScreen.X, -MostRoom, MostRoom);
    }

    void SetScreenX(float x) => cmFreeLook.Rigs[1].AimScreen = cmFreeLook.Rigs[1].AimScreen with { X = x };

    void SetScreenY(float y)
    {
        foreach (var rig in cmFreeLook.Rigs) rig.AimScreen = rig.AimScreen with { Y = y };
    }

    void Revolve(Vector2 drag) => _input = drag * new Vector2(_rotateXSensitivity, _rotateYSensitivity);

    void Zoom(float pinch) =>
        _targetRadius = Math.Clamp(_targetRadius - _zoomSensitivity * pinch, _minRadius, _maxRadius);
}
