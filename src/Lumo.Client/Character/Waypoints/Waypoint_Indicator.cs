using Lumo.Character;
using Lumo.Interaction;

namespace Lumo.World;

/// <summary>
/// Marks its object on the screen: over it, or over the head of an avatar, and at the edge while it is out of sight.
/// What the mark consists of, and at which distances it shows, is set by its template.
/// </summary>
public partial class Waypoint_Indicator : Component
{
    /// <summary>Of all generated objects.</summary>
    const int MarkLayer = 2;

    /// <summary>How near to the edge of the screen a mark comes, as a share of half the screen.</summary>
    const float EdgeShare = 0.999f;

    /// <summary>The share of the way that a sign makes to its place over another one in a second.</summary>
    const float StackingRate = 8;

    /// <summary>Virtual pixels around the own face that a sign which has left it keeps free, since heads sway.</summary>
    const float FaceRoom = 40;

    /// <summary>Signs of things that are on the screen.</summary>
    static readonly List<Waypoint_Indicator> Signs = [];

    readonly Canvases _canvases;
    readonly List<WaypointPart> _parts = [];
    RectNode? _frame;
    CenteredMarker? _centered;
    Vector2 _goal;
    float _stacked;
    bool _isOffFace;

    static Waypoint_Indicator() => Loop.OnReset(Signs.Clear);

    public Waypoint_Indicator() => _canvases = new(this);

    internal WaypointRange Range => new(displayRangeMin, displayRangeMax);

    /// <summary>Metres.</summary>
    internal float Distance { get; private set; }

    /// <summary>The object of its mark on the screen.</summary>
    internal string MarkName => $"{Object.Name}-WP{Id}";

    internal bool OnScreen { get; private set; }

    internal ScreenEdge Edge { get; private set; }

    /// <summary>From its middle to where the own face may begin.</summary>
    float Reach => parentSize.X / 2 + (_isOffFace ? FaceRoom : 0);

    /// <summary>Takes its mark off the screen at once.</summary>
    public void DestoryCanvasUI()
    {
        Destroy(_frame.OrNull()?.Object);
        (_frame, OnScreen, _stacked) = (null, false, 0);
        _parts.Clear();
        Signs.Remove(this);
    }

    /// <summary>The smallest size in the pulse of its icon.</summary>
    public void SetScalePercent(float percent)
    {
        _pulse = percent;
        TellControllers();
    }

    /// <summary>The icon says that a tap ends something.</summary>
    public void ToggleTerminateIcon(bool on)
    {
        _terminates = on;
        TellControllers();
    }

    protected override void OnEnabled()
    {
        WPI_Manager.onToggleVisibility += ShowOrHide;
        WPI_Manager.onSwitchCams += SwitchCams;
    }

    // After the cameras: a mark must not lag behind its object.
    protected override void OnView()
    {
        if (!enableStandardTracking && !enableCenteredTracking)
        {
            if (_frame || _centered != null) Remove();
            return;
        }

        if (!_canvases.Find()) return;
        if (enableStandardTracking) ShowMark();
        else if (_frame) DestoryCanvasUI();
        if (enableCenteredTracking) (_centered ??= new(this)).Show(_canvases.Canvas!, _canvases.Camera!);
        else RemoveCentered();
    }

    protected override void OnDisabled()
    {
        WPI_Manager.onToggleVisibility -= ShowOrHide;
        WPI_Manager.onSwitchCams -= SwitchCams;
        Remove();
        _canvases.Forget();
    }

    void Remove()
    {
        DestoryCanvasUI();
        RemoveCentered();
    }

    void RemoveCentered()
    {
        _centered?.Remove();
        _centered = null;
    }

    void SwitchCams(string camera, string distanceFrom)
    {
        (camera_tag_name, distCalTargetTag) = (camera, distanceFrom);
        _canvases.Forget();
    }

    void ShowOrHide()
    {
        _frame.OrNull()?.Object.Active = WPI_Manager.waypoint_indicators_are_visible;
        _centered?.ShowOrHide();
    }

    void ShowMark()
    {
        if (!MeasureDistance()) return;
        if (!_frame) MakeMark();
        if (!Place(_frame!)) return;
        foreach (var part in _parts) part.Show();
    }

    /// <summary>False: nobody is there to measure it from.</summary>
    bool MeasureDistance()
    {
        if (!enablePlayer2Target)
        {
            Distance = Vector3.Distance(_canvases.DistanceFrom.Position, Node.Position);
            return true;
        }

        if (CharacterManager.Instance.GetController().OrNull() is not { } own) return false;
        var way = own.Node.Position - Node.Position;
        Distance = (way with { Y = 0 }).Length();
        return true;
    }

    void MakeMark()
    {
        var (canvas, name) = (_canvases.Canvas!.Node, MarkName);
        _frame = trackPrefab
            ? Copy(trackPrefab, canvas).Rect
            : new SceneObject(name, canvas.Find("Elements").OrNull() ?? canvas).Rect;
        (_frame.Name, _frame.Object.Layer) = (name, MarkLayer);
        _frame.Object.Active = WPI_Manager.waypoint_indicators_are_visible;
        if (textDescription == "") textDescription = Object.Name;
        if (showBoundaryBox) _frame.Object.Add<Image>();
        if (enableSprite && (onScreenSprite || offScreenSprite)) _parts.Add(new WaypointSprites(this, _frame));
        if (enableGameObject && (onScreenGameObject || offScreenGameObject))
            _parts.Add(new WaypointObject(this, _frame));
        if (enableText) _parts.Add(new WaypointText(this, _frame));
        TellControllers();
    }

    /// <summary>False while the avatar that it belongs to has no head.</summary>
    bool Place(RectNode frame)
    {
        var (point, lift) = (Node.Position, 0f);
        if (InParents<InteractionPlayerController>(inactive: true).OrNull() is { } avatar)
        {
            if (avatar.CharaCon.HeadTopPoint.OrNull() is not { } head) return false;
            var (marks, user) = (CharacterBubbleManager.Instance, avatar.CharaCon.UserId);
            point = head.Position;
            lift = marks.GetBaseHeight(user) + marks.GetArrowHeight(user) + marks.GetNameHeight(user)
                + parentSize.Y / 2;
        }
        else if (!Signs.Contains(this)) Signs.Add(this);

        var (screen, view) = (_canvases.Canvas!.Size, _canvases.Camera!.ToViewport(point));
        var (half, offset) =
            (new Vector2(parentSize.X, parentSize.Y) / 2, (view.AsVector2() - new Vector2(0.5f)) * screen);
        OnScreen = view.Z > 0 && Math.Abs(offset.X) < screen.X / 2 - half.X
            && Math.Abs(offset.Y) < screen.Y / 2 - half.Y;
        Edge = OnScreen ? default : ScreenEdge.Towards(offset, view.Z < 0, screen / 2 * EdgeShare - half);
        var place = OnScreen ? offset + Vector2.UnitY * (lift - view.Z) : Edge.Place;
        if (OnScreen && Signs.Contains(this)) place.Y += Stack(place);
        (frame.LocalPosition, frame.SizeDelta) = (new Vector3(place, 0), 2 * half);
        if (frame.Get<Image>().OrNull() is { } box) (box.Color, box.TakesPointers) = (boundaryBoxColor, raycastTarget);
        return true;
    }

    /// <summary>
    /// Round signs that would cover one another stand on one another, the nearest lowest, and those that would cover the own
    /// face on the head.
    /// </summary>
    float Stack(Vector2 place)
    {
        var (size, face) = (parentSize.X, CharacterBubbleManager.Instance.OwnFace);
        _goal = place;
        _isOffFace = Covers(face);
        for (var i = 0; i < Signs.Count; i++)
        {
            if (Covers(face)) _goal.Y = face.Y + face.Height + Reach;
            var other = Signs[i];
            var aside = Math.Abs(other._goal.X - place.X);
            if (!other.StandsBelow(this) || aside >= size) continue;
            var height = MathF.Sqrt(size * size - aside * aside);
            if (Math.Abs(other._goal.Y - _goal.Y) >= height - 0.5f) continue;

            // What is free of this one may be over another.
            _goal.Y = other._goal.Y + height;
            i = -1;
        }

        return _stacked = Maths.Lerp(_stacked, _goal.Y - place.Y, Maths.Clamp01(StackingRate * Clock.Delta));
    }

    bool Covers(RectF face) => face.Height > 0
        && Math.Abs(_goal.X - face.X - face.Width / 2) < face.Width / 2 + Reach
        && Math.Abs(_goal.Y - face.Y - face.Height / 2) < face.Height / 2 + Reach;

    bool StandsBelow(Waypoint_Indicator other) => OnScreen && Range.Holds(Distance)
        && (Distance < other.Distance || Distance == other.Distance && Id < other.Id);

    void TellControllers()
    {
        foreach (var controller in _parts.OfType<WaypointObject>().SelectMany(part => part.Controllers))
        {
            if (_pulse is { } percent) controller.SetScalePercent(percent);
            controller.ToggleTerminateIcon(_terminates);
        }
    }
}
