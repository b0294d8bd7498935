namespace Lumo.World;

/// <summary>The round, pulsing icon of a way point.</summary>
public class WaypointController : Component
{
    /// <summary>Whose icon it is.</summary>
    public Waypoint_Indicator? waypoint_Indicator;

    public Image animatedIcon;

    /// <summary>Behind the icon, or a picture in its place.</summary>
    public RawImage backgroundIcon;

    public LumoUIAnimation _lumoUIAnimation;

    /// <summary>Shown for an icon that ends something.</summary>
    public Image _terminateIcon, _iconDimmer;

    public void OnDidClickEvent() => waypoint_Indicator.OrNull()?.spriteIndicatorButtonCallBack?.Invoke();

    /// <summary>The smallest size in the pulse.</summary>
    public void SetScalePercent(float percent)
    {
        _lumoUIAnimation.minScalePercent = percent;
        _lumoUIAnimation.SetCurve();
    }

    public void ToggleTerminateIcon(bool on) => _terminateIcon.Object.Active = _iconDimmer.Object.Active = on;

    protected override void OnFrame()
    {
        if (!waypoint_Indicator) return;
        var (icon, picture) = (waypoint_Indicator.trackIcon, waypoint_Indicator.trackIconBackground);
        if (icon) animatedIcon.Sprite = icon;
        backgroundIcon.Texture = picture;
        animatedIcon.Enabled = icon || !picture;
    }
}
