/*
 * Builds the images once and sets their sprites and scale anew in each Show, from the owner's
 * settings and present distance. The icon is placed first because ring and ground copy its scale,
 * and so vanish with it when it is hidden or out of range.
 */
namespace Lumo.World;

/// <summary>The plain icon of a way point, with a ring and a ground behind it.</summary>
sealed class WaypointSprites : WaypointPart
{
    readonly Image _icon;
    readonly Image? _ring, _ground;

    public WaypointSprites(Waypoint_Indicator owner, RectNode frame) : base(owner, frame)
    {
        if (owner.enableBGSprite)
        {
            // Made first to lie at the back; the ring follows, then the icon.
            _ground = New("-SpriteBG2").Object.Add<Image>();
            _ring = New("-SpriteBG1").Object.Add<Image>();
            (_ring.Fill, _ring.FillOrigin, _ring.Clockwise) = (Fill.Radial, 2, false);
        }

        _icon = New("-Sprite").Object.Add<Image>();
        // Reads the callback at the tap, so it may be set or replaced later.
        _icon.Add<Button>().Clicked.Add(() => owner.spriteIndicatorButtonCallBack?.Invoke());
    }

    public override void Show()
    {
        var (look, range, distance) = (Owner.SpriteLook, Owner.Range, Owner.Distance);
        var sprite = Owner.OnScreen ? Owner.onScreenSprite : Owner.offScreenSprite;
        (_icon.Sprite, _icon.TakesPointers) = (sprite.OrNull() ?? Owner.onScreenSprite, Owner.raycastTarget);
        if (look.Place(_icon.Rect, range, distance))
        {
            _icon.NaturalSize();
            _icon.Color = look.Color with { A = look.Alpha(range, distance) };
        }

        ShowGround(_ring, Owner.onScreenBG1Sprite);
        ShowGround(_ground, Owner.onScreenBG2Sprite);
    }

    void ShowGround(Image? ground, Sprite? sprite)
    {
        if (!ground) return;
        ground.Sprite = sprite;
        ground.NaturalSize();
        // Only the scale is taken over, not the icon's offset, turn or fading.
        ground.Rect.LocalScale = _icon.Rect.LocalScale;
    }
}
