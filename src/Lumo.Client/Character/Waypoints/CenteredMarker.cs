/*
 * Builds a bar under the canvas on the first Show, then turns it in each call towards the owner's
 * object. Icon and template are children of the bar, so they turn and hide with it. ScreenEdge
 * gives the angle; WaypointRange and the owner's CenteredLook decide the size and strength of the
 * two parts. The owner calls Show only once canvas and camera are found.
 */
namespace Lumo.World;

/// <summary>
/// A bar in the middle of the screen that points to an object, with an icon or a template at the end on its side.
/// </summary>
sealed class CenteredMarker(Waypoint_Indicator owner)
{
    /// <summary>A longer bar is a tenth as wide as it is long.</summary>
    const float ThickBar = 15;

    RectNode? _bar, _prefab;
    Image? _icon;

    public void Show(Canvas canvas, Camera camera)
    {
        if (!_bar) Make(canvas.Node);
        var view = camera.ToViewport(owner.Node.Position);
        // Only the angle is used, so the bounds can be zero. A thing straight to the right gives
        // -90 degrees.
        var edge = ScreenEdge.Towards((view.AsVector2() - new Vector2(0.5f)) * canvas.Size, view.Z < 0, default);
        var length = owner.diameterSize;
        (_bar!.LocalPosition, _bar.LocalAngles) = (default, new Vector3(0, 0, edge.Angle));
        // A length of 50 gives a width of 5; a length of 10 stays 10 wide.
        _bar.SizeDelta = new(length > ThickBar ? length / 10 : length, length);
        var bar = _bar.Get<Image>()!;
        (bar.Color, bar.Enabled) = (owner.diameterColor, owner.showDiameter);

        // Whole metres from the camera, not the owner's Distance: 0.8 counts as 0, which a range
        // from 0 leaves out.
        var metres = MathF.Floor(Vector3.Distance(camera.Node.Position, owner.Node.Position));
        var range = new WaypointRange(owner.onScreenCenteredRangeMin, owner.onScreenCenteredRangeMax);
        var onScreen = view is { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 };
        ShowIcon(range, metres, onScreen);
        ShowPrefab(range, metres, onScreen);
    }

    public void ShowOrHide() => _bar.OrNull()?.Object.Active = WPI_Manager.waypoint_indicators_are_visible;

    public void Remove() => EngineObject.Destroy(_bar.OrNull()?.Object);

    void Make(Node canvas)
    {
        _bar = new SceneObject($"{owner.Object.Name}-WPC-{owner.Id}", canvas).Rect;
        _bar.Object.Add<Image>();
        ShowOrHide();
        if (owner.enableCenteredSprite && owner.onScreenCenteredSprite)
        {
            _icon = new SceneObject(_bar.Name + "-Sprite", _bar).Add<Image>();
            _icon.Sprite = owner.onScreenCenteredSprite;
        }

        if (!owner.enableCenteredPrefab || !owner.onScreenCenteredPrefab) return;
        _prefab = EngineObject.Copy(owner.onScreenCenteredPrefab, _bar).Rect;
        _prefab.Name = _bar.Name + "-Prefab";
        // ShowPrefab relies on this group for strength and taps.
        if (!_prefab.Get<UiGroup>().OrNull()) _prefab.Object.Add<UiGroup>();
    }

    void ShowIcon(WaypointRange range, float metres, bool onScreen)
    {
        if (!_icon) return;
        var look = owner.CenteredLook(sprite: true, onScreen);
        // Place has already shrunk the icon to nothing when it answers false.
        if (!look.Place(_icon.Rect, range, metres)) return;
        _icon.NaturalSize();
        (_icon.Color, _icon.TakesPointers) =
            (look.Color with { A = look.Alpha(range, metres) }, owner.raycastTargetCentered);
    }

    void ShowPrefab(WaypointRange range, float metres, bool onScreen)
    {
        if (!_prefab) return;
        var look = owner.CenteredLook(sprite: false, onScreen);
        if (!look.Place(_prefab, range, metres)) return;
        var group = _prefab.Get<UiGroup>()!;
        (group.Alpha, group.BlocksPointers) = (look.Alpha(range, metres), owner.raycastTargetCentered);
    }
}
