using Lumo.App.Data;
using Lumo.Character;
using static Lumo.CameraDirector;

namespace Lumo;

/// <summary>The shooting camera. One finger circles the own avatar, two fingers pan or zoom.</summary>
public class ProduceCamHelper : CameraHelperBase, IOrbitInput
{
    const float EntryLevel = 0.46f, LowestEntryLevel = 0.25f, MiddleOrbitShare = 0.4762f;
    const float PanScale = -0.1f, RiseToHead = 0.4f, ResetBlend = 0.3f;

    /// <summary>Of the avatar's feet beside its head, between which the camera looks.</summary>
    internal const float FeetWeight = 1.1f;

    /// <summary>From the top of the head, as a share of the height.</summary>
    const float EyeDepth = 0.1f;

    public float _defaultRadius = 4, _minRadius = 4, _maxRadius = 4, _zoomSensitivity = 1, zoomLerp = 1;
    public float _revolveXSensitivity = 0.5f, _revolveYSensitivity = 0.5f;
    public float _moveXSensitivity = 0.1f, _moveYSensitivity = 0.1f;

    /// <summary>The limits of panning in a shared world; elsewhere there are none.</summary>
    public float _minMoveX = -10, _maxMoveX = 10, _minMoveY = -10, _maxMoveY = 10;

    /// <summary>Of the outer orbits, in degrees from the vertical.</summary>
    public float _topAngle = 30, _bottomAngle = 60;

    float _currentRadius = 4, _startRadius = 4, _targetRadius = 4, _currentScale = 1, _targetHeight, _baseYOffset;
    GroupView? _group;
    float _rise;
    bool _calculateOffset, _firstTimeFlag;
    Vector2 _orbitInput;

    Vector3 GroupOffset => _group?.Offset ?? default;

    OrbitCamera _cmFreeLook => (OrbitCamera)_cineCamera;

    CameraGestures Gestures => field ??= new(Revolve, Pan, Zoom);

    public float GetFov() => _cineCamera.Fov;

    public override void SetFieldOfView(float fov) => _cineCamera.Fov = fov;

    /// <summary>From now on it begins with a whole group, which all its members see alike.</summary>
    /// <param name="avatars">All of them, the own one too.</param>
    /// <param name="angle">Where its leader looks.</param>
    public void FrameGroup(IReadOnlyCollection<LumoCharaCon> avatars, float angle)
    {
        if (CharacterManager.Instance.GetController().OrNull() is not { } own || avatars.Count == 0) return;
        _group = GroupView.Of(avatars, own, angle, _defaultRadius, _standardHeight);
        if (Director._status == CameraStatus.Produce) ResetToEnter(false);
    }

    /// <summary>The user has not turned, moved or zoomed it since it began.</summary>
    public bool IsAsBegun => _firstTimeFlag;

    /// <summary>It begins with the own avatar again.</summary>
    public void FrameSelf() => _group = null;

    /// <summary>Each movement is handed out once.</summary>
    public float GetAxisValue(int axis)
    {
        if (axis is not (0 or 1)) return 0;
        var value = _orbitInput[axis];
        _orbitInput[axis] = 0;
        return value;
    }

    public override void ResetToEnter(bool keepPosition) =>
        StartOver(static () => Director.defaultProduce, ResetBlend, keepPosition).Forget();

    public override void DoScale()
    {
        var (scale, radius, orbits) = (_currentScale * _inverseScale, _currentRadius, _cmFreeLook.Orbits);
        var top = MathF.SinCos(float.DegreesToRadians(_topAngle));
        var bottom = MathF.SinCos(float.DegreesToRadians(_bottomAngle));
        orbits[0] = new(scale * radius * top.Cos, scale * radius * top.Sin);
        orbits[2] = new(-scale * radius * bottom.Cos, scale * radius * bottom.Sin);
        var mean = (orbits[0].Height + orbits[2].Height) / 2;
        orbits[1] = new(
            scale * MiddleOrbitShare * 2 * mean, mean > 0 && radius > 0 ? scale * float.Hypot(radius, mean) : 0);
    }

    protected override void OnEnabled()
    {
        _targetHeight = AvatarHeight > 0 ? AvatarHeight : _standardHeight;

        // A group has room on the screen whoever looks, the smallest too.
        _currentScale = _group?.Scale ?? _targetHeight / _standardHeight;
        _cineCamera.SightRise = _targetHeight * (1 - EyeDepth - 1 / (1 + FeetWeight));
        WeighFeet(FeetWeight);
        Director.TempHeadTarget.StopCalculate();
        _cmFreeLook.Input = this;
        Gestures.Listen();

        // The orbit camera still has its heading, level and offset, so resuming needs nothing more.
        if (!keepPosition || _cmFreeLook.Orbits[0] == default) Enter();
        keepPosition = false;
    }

    protected override void OnFrame()
    {
        if (UserRoom.IsWorld) LookIntoCabin();
        if (_firstTimeFlag)
            _cmFreeLook.Level = Math.Clamp(EntryLevel / _currentScale, LowestEntryLevel, EntryLevel) + _rise;
        if (!_calculateOffset) return;

        _currentRadius = Maths.Lerp(_currentRadius, _targetRadius, zoomLerp);
        if (_currentRadius > _startRadius) DoScale();
        else DollyToHead();
    }

    protected override void OnDisabled()
    {
        Gestures.Stop();
        (_calculateOffset, _orbitInput) = (false, default);
        if (!Director) return;
        WeighFeet(1);
        Director.TempHeadTarget.OrNull()?.StartCalculate();
    }

    static void WeighFeet(float weight)
    {
        if (Director.CineTargetGroup.Members is [var feet, ..]) feet.Weight = weight;
    }

    void Enter()
    {
        _currentRadius = _startRadius = _defaultRadius;
        DoScale();
        (_firstTimeFlag, _cineCamera.ViewOffset, _baseYOffset) = (true, GroupOffset, 0);
        (var side, _rise) = UserRoom.IsWorld ? FindFreeView() : default;
        _cmFreeLook.Heading = (_group?.Angle ?? Director.TempHeadTarget.Node.Angles.Y) + 180 + side;
        OnFrame();
    }

    FreeView FindFreeView()
    {
        // The members of a group are seen together.
        var others = _group == null ? CharacterManager.Instance.GetControllers() : [];
        return FreeView.Find(_targetHeight, _currentRadius, _currentScale, _cineCamera.Obstacles, others);
    }

    /// <summary>Closer than at the start the orbits stay, and the camera slides towards the face.</summary>
    void DollyToHead()
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(StageCamera.Angles.X));
        var way = _startRadius - _currentRadius;
        var rise = way / _startRadius * _targetHeight * RiseToHead;
        _cineCamera.ViewOffset = _cineCamera.ViewOffset with
        {
            Y = Limited(cos * rise + _baseYOffset + GroupOffset.Y, _minMoveY, _maxMoveY),
            Z = way * _currentScale - rise * sin + GroupOffset.Z,
        };
    }

    static float Limited(float offset, float least, float most) =>
        UserRoom.IsWorld ? Math.Clamp(offset, least, most) : offset;

    void Revolve(Vector2 drag) =>
        (_firstTimeFlag, _orbitInput) = (false, -drag * new Vector2(_revolveXSensitivity, _revolveYSensitivity));

    void Pan(Vector2 drag)
    {
        _firstTimeFlag = _calculateOffset = false;
        var step = drag * new Vector2(_moveXSensitivity, _moveYSensitivity) * PanScale;
        if (Node.Position.Y <= _cineCamera.Lowest) step.Y = Math.Max(step.Y, 0);
        var wanted = _cineCamera.ViewOffset + new Vector3(step, 0);
        _cineCamera.ViewOffset =
            new(Limited(wanted.X, _minMoveX, _maxMoveX), Limited(wanted.Y, _minMoveY, _maxMoveY), wanted.Z);
        if (_cineCamera.ViewOffset.Y == wanted.Y) _baseYOffset += step.Y;
    }

    void Zoom(float pinch)
    {
        _calculateOffset = pinch != 0;
        if (pinch == 0) return;
        _firstTimeFlag = false;
        _targetRadius = Math.Clamp(_currentRadius - _zoomSensitivity * pinch, _minRadius, _maxRadius);
    }
}
