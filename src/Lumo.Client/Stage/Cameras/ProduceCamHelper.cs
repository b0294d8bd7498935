using Lumo.App.Data;
using Lumo.Character;
using Lumo.Interaction;
using static Lumo.CameraDirector;

namespace Lumo;

/// <summary>The shooting camera. One finger circles the own avatar, two fingers pan or zoom.</summary>
public class ProduceCamHelper : CameraHelperBase, IOrbitInput
{
    const float EntryLevel = 0.46f, LowestEntryLevel = 0.25f, MiddleOrbitShare = 0.4762f;
    const float FeetWeight = 1.1f, PanScale = -0.1f, RiseToHead = 0.4f, ResetBlend = 0.3f;

    /// <summary>From the top of the head, as a share of the height.</summary>
    const float ChestDepth = 0.25f, HipDepth = 0.5f, EyeDepth = 0.1f;

    /// <summary>Metres on either side of the chest that must be seen, too.</summary>
    const float ShoulderRoom = 0.4f;

    /// <summary>
    /// Metres above a seat at which the hips of who sits there are looked for; and above the ground at which the feet are.
    /// </summary>
    const float AboveSeat = 0.05f, AboveFeet = 0.1f;

    /// <summary>
    /// Metres of a group that are seen from the usual distance, between the buttons; those on both sides of its outermost;
    /// how near the camera comes to a small group of the standard height, as a share of that distance; and the metres by
    /// which it rises for each such distance farther away, so that the feet stay low in the picture. All with the lens for
    /// groups.
    /// </summary>
    const float GroupWidth = 1.8f, GroupMargin = 0.65f, NearestGroup = 0.7f, GroupRise = 1.4f;

    /// <summary>Metres that the camera stays above the feet of a rider.</summary>
    const float AboveCabinFloor = 0.15f;

    /// <summary>Metres between two people beside each other, of whom neither hides the other.</summary>
    const float LeastGap = 0.4f;

    /// <summary>Metres between the side walls of the smallest scene. Through those in front a camera outside looks in.</summary>
    const float SetWidth = 7;

    /// <summary>
    /// Degrees from the front, where the camera begins if something or somebody stands before an avatar.
    /// </summary>
    static readonly float[] Sides = [0, 30, -30, 60, -60, 90, -90, 135, -135, 180];

    /// <summary>
    /// The same for a group, in small steps: the first that shows all of them shows their faces best. Further round there
    /// are no faces.
    /// </summary>
    static readonly float[] GroupSides = [.. Enumerable.Range(-6, 13).Select(static step => 10f * step).OrderBy(Math.Abs)];

    /// <summary>Levels of the orbit by which the camera goes up first, to look over a railing.</summary>
    static readonly float[] Rises = [0, 0.1f, 0.2f];

    /// <summary>Metres by which a whole level would lift it near the middle of the orbit, at the usual size.</summary>
    const float LevelHeight = 5;

    public float _defaultRadius = 4, _minRadius = 4, _maxRadius = 4, _zoomSensitivity = 1, zoomLerp = 1;
    public float _revolveXSensitivity = 0.5f, _revolveYSensitivity = 0.5f;
    public float _moveXSensitivity = 0.1f, _moveYSensitivity = 0.1f;

    /// <summary>The limits of panning in a shared world; elsewhere there are none.</summary>
    public float _minMoveX = -10, _maxMoveX = 10, _minMoveY = -10, _maxMoveY = 10;

    /// <summary>Of the outer orbits, in degrees from the vertical.</summary>
    public float _topAngle = 30, _bottomAngle = 60;

    float _currentRadius = 4, _startRadius = 4, _targetRadius = 4, _currentScale = 1, _targetHeight, _baseYOffset;
    Vector3 _groupOffset;
    float? _groupAngle;
    float _groupScale = 1, _rise;
    bool _calculateOffset, _firstTimeFlag;
    Vector2 _orbitInput;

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
        var (group, tallest) = (avatars.Select(static avatar => avatar.Node).ToList(), avatars.Max(HeightOf));
        var nearestScale = NearestGroup * tallest / _standardHeight;

        // A leader who has walked aside looks past the others, who would be hidden or seen from the side.
        var ahead = group.Aggregate(Vector3.Zero, static (sum, avatar) => sum + avatar.Forward);
        var common = float.RadiansToDegrees(MathF.Atan2(ahead.X, ahead.Z));
        if (MathF.Cos(float.DegreesToRadians(angle)) < 0.5f) angle = common;
        angle = GroupSides.Select(side => common + side).Prepend(angle).Where(IsBeforeSet).DefaultIfEmpty().MaxBy(Gap);
        var across = Across(angle);
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
        var nearest = group.Min(avatar => Vector3.Dot(avatar.Position - own.Node.Position, new(-sin, 0, -cos)));
        _groupScale = Scale(across);
        var rise = (tallest - HeightOf(own)) / (1 + FeetWeight) + GroupRise * (_groupScale - nearestScale);
        (_groupOffset, _groupAngle) = (new((across[0] + across[^1]) / 2, rise, nearest), angle);
        if (Director._status == CameraStatus.Produce) ResetToEnter(false);

        // Where nobody hides anybody, a larger one is no better.
        float Gap(float view)
        {
            var places = Across(view);
            return places.Zip(places.Skip(1), static (one, next) => next - one).Append(LeastGap).Min();
        }

        bool IsBeforeSet(float view)
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(view));
            var middle = group.Average(static avatar => avatar.Position.X);
            return cos > 0 && Math.Abs(middle + sin * _defaultRadius * Scale(Across(view))) < SetWidth / 2;
        }

        float Scale(List<float> across) =>
            Math.Max(nearestScale, (across[^1] - across[0] + GroupMargin) / GroupWidth);

        float HeightOf(LumoCharaCon avatar) =>
            avatar.HeadTopPoint.OrNull() is { } top ? top.Position.Y - avatar.Node.Position.Y : _standardHeight;

        // Whoever stands farther behind the nearest is seen closer to the middle.
        List<float> Across(float view)
        {
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(view));
            var places = group.ConvertAll(avatar => avatar.Position - own.Node.Position)
                .ConvertAll(way => (Aside: way.Z * sin - way.X * cos, Behind: -way.X * sin - way.Z * cos));
            var middle = (places.Min(static place => place.Aside) + places.Max(static place => place.Aside)) / 2;
            var nearest = places.Min(static place => place.Behind);
            return [.. places.Select(place =>
                middle + (place.Aside - middle) / (1 + (place.Behind - nearest) / _defaultRadius)).Order()];
        }
    }

    /// <summary>The user has not turned, moved or zoomed it since it began.</summary>
    public bool IsAsBegun => _firstTimeFlag;

    /// <summary>It begins with the own avatar again.</summary>
    public void FrameSelf() => (_groupOffset, _groupAngle) = (default, null);

    /// <summary>Each movement is handed out once.</summary>
    public float GetAxisValue(int axis)
    {
        if (axis is not (0 or 1)) return 0;
        var value = _orbitInput[axis];
        _orbitInput[axis] = 0;
        return value;
    }

    public override void ResetToEnter(bool keepPosition) => StartOver(keepPosition).Forget();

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
        _currentScale = _groupAngle == null ? _targetHeight / _standardHeight : _groupScale;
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

    static async Task StartOver(bool keepPosition)
    {
        await Wait.FrameEnd();
        Director.SetCameraStatus(CameraStatus.Helper, 0);
        await Wait.FrameEnd();
        await Wait.FrameEnd();

        // Whoever has asked for another view meanwhile keeps it.
        if (Director._status == CameraStatus.Helper)
            Director.SetCameraStatus(Director.defaultProduce, ResetBlend, keepPosition);
    }

    void Enter()
    {
        _currentRadius = _startRadius = _defaultRadius;
        DoScale();
        (_firstTimeFlag, _cineCamera.ViewOffset, _baseYOffset) = (true, _groupOffset, 0);
        (var side, _rise) = UserRoom.IsWorld ? FreeView() : default;
        _cmFreeLook.Heading = (_groupAngle ?? Director.TempHeadTarget.Node.Angles.Y) + 180 + side;
        OnFrame();
    }

    /// <summary>Nothing in cabins and boats stops a camera, so it looks through what stands there before the avatar.</summary>
    void LookIntoCabin()
    {
        if (CharacterManager.Instance.GetController().OrNull() is not { } own) return;
        var rides = own.interactionController.OrNull()?.receiverController is InteractionCableController;
        _cineCamera.Lowest = rides ? own.Node.Position.Y + AboveCabinFloor : float.NegativeInfinity;
    }

    (float Side, float Rise) FreeView()
    {
        // The target keeps the height of who stands.
        var head = Director.TempHeadTarget.Node;
        var crown = CharacterManager.Instance.GetController().OrNull()?.HeadTopPoint;
        var top = head.Position with { Y = crown.OrNull()?.Position.Y ?? head.Position.Y };
        var chest = top - Vector3.UnitY * (_targetHeight * ChestDepth);
        var hips = chest - Vector3.UnitY * (_targetHeight * (HipDepth - ChestDepth));

        // Inside a seat nothing would see them.
        if (Phys.Ray(chest, hips - chest, Vector3.Distance(chest, hips), _cineCamera.Obstacles, out var seat))
            hips = seat.Point + AboveSeat * Vector3.UnitY;
        var people = _groupAngle == null ? CharacterManager.Instance.GetControllers() : [];
        var (side, least) = Sides.SelectMany(static side => Rises, static (side, rise) => (side, rise))
            .FirstOrDefault(Shows);

        // Over what is lower, such as a bush near the camera.
        var feet = top - Vector3.UnitY * (_targetHeight - AboveFeet);
        return (side, Rises.FirstOrDefault(
            rise => rise >= least && Shows((side, rise)) && SeesWidth(side, rise, feet), least));

        bool Shows((float Side, float Rise) view) =>
            SeesWidth(view.Side, view.Rise, chest) && Sees(From(view.Side, view.Rise), hips)
            && !people.Exists(person => IsBetween(From(view.Side, view.Rise), person.Node.Position));

        bool SeesWidth(float side, float rise, Vector3 middle)
        {
            var (camera, aside) = (From(side, rise), Vector3.Transform(Vector3.UnitX, Turn(side)) * ShoulderRoom);
            return Sees(camera, middle) && Sees(camera, middle + aside) && Sees(camera, middle - aside);
        }

        Vector3 From(float side, float rise) =>
            chest + Vector3.Transform(new(0, rise * LevelHeight, _currentRadius), Turn(side)) * _currentScale;

        Quaternion Turn(float side) => Maths.FromAngles(new(0, head.Angles.Y + side, 0));

        bool IsBetween(Vector3 camera, Vector3 person)
        {
            var (line, way) = (camera - chest, person - chest);
            var along = (line.X * way.X + line.Z * way.Z) / line.LengthSquared();
            var across = (line.X * way.Z - line.Z * way.X) / line.Length();
            return along is > 0.1f and < 1.1f && MathF.Abs(across) < ShoulderRoom;
        }

        bool Sees(Vector3 camera, Vector3 place) =>
            !Phys.Ray(place, camera - place, Vector3.Distance(place, camera), _cineCamera.Obstacles, out _);
    }

    /// <summary>Closer than at the start the orbits stay, and the camera slides towards the face.</summary>
    void DollyToHead()
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(StageCamera.Angles.X));
        var way = _startRadius - _currentRadius;
        var rise = way / _startRadius * _targetHeight * RiseToHead;
        _cineCamera.ViewOffset = _cineCamera.ViewOffset with
        {
            Y = Limited(cos * rise + _baseYOffset + _groupOffset.Y, _minMoveY, _maxMoveY),
            Z = way * _currentScale - rise * sin + _groupOffset.Z,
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
