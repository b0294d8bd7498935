/*
 * Carries the on or off state of a toggle over to a list of graphics. On creation it subscribes to
 * the toggle and InitColor sets colours and fonts without animation; afterwards OnValueChanged
 * animates each entry's colour and, by its translateType, its scale or text size. A marker can be
 * handed from tab to tab: the one that goes on pulls it over.
 */
namespace Lumo.App.UI;

/// <summary>Restyles the graphics of a tab as its toggle goes on and off.</summary>
public class ToggleControl : Component
{
    const float MarkerSeconds = 0.2f;

    public ToggleControlData[] controls = [];

    /// <summary>The seconds of a change of scale or text size.</summary>
    public float colorTime;

    /// <summary>Becomes the marker of the first entry.</summary>
    public Image? marker;

    /// <summary>Colours of the marker, for subclasses.</summary>
    public Color enable_color, disable_color;

    /// <summary>The seconds of a change of colour.</summary>
    public float animationTime = 1f / 6;

    /// <summary>
    /// Looked up on first use and then kept, so it also works for a call that comes before
    /// OnCreated.
    /// </summary>
    public Toggle toggle => field != null ? field : field = Get<Toggle>()!;

    public virtual void OnValueChanged(bool state)
    {
        foreach (var control in controls)
        {
            // An entry without a graphic is passed over entirely, its marker included.
            if (control.graphic == null) continue;
            // Quick switching would otherwise leave the former colour change running against the
            // new one.
            Tween.KillAll(control.graphic);
            control.graphic.ColorTo(state ? control.onColor : control.offColor, animationTime);
            SetFont(control, state);
            DiagnoseType(control.translateType, control, state);
            // A tab that goes off leaves the marker where it is, for the next one to fetch.
            if (state) FetchMarker(control);
        }
    }

    /// <summary>Shows the present state at once.</summary>
    public void InitColor()
    {
        foreach (var control in controls)
        {
            control.graphic.OrNull()?.Color = toggle.IsOn ? control.onColor : control.offColor;
            SetFont(control, toggle.IsOn);
        }
    }

    public void DiagnoseType(TranslateType translateType, ToggleControlData target, bool state)
    {
        if (translateType == TranslateType.scale) LerpScale(target, state);
        else if (translateType == TranslateType.textSize) LerpTextSize(target, state);
    }

    public void LerpScale(ToggleControlData target, bool state) =>
        target.GraphicTransform.OrNull()?.ScaleTo(new Vector3(state ? target.onScale : target.offScale), colorTime);

    /// <summary>
    /// A graphic that is not text is left alone.
    /// </summary>
    public void LerpTextSize(ToggleControlData target, bool state) =>
        (target.graphic as TextGraphic).OrNull()
            ?.FontSizeTo(state ? target.textFrontOnSize : target.textFrontOffSize, colorTime);

    protected override void OnCreated()
    {
        toggle.Changed.Add(OnValueChanged);
        // A group assigned beforehand is kept; otherwise the nearest one above is used, even if it
        // is inactive.
        if (toggle.Group == null) toggle.Group = InParents<ToggleGroup>(inactive: true);
        // With no entries the marker is ignored; otherwise it replaces whatever Marker the first
        // entry had.
        if (marker && controls is [var first, ..]) first.Marker = marker.Rect;
        InitColor();
    }

    static void SetFont(ToggleControlData control, bool state)
    {
        // Without an onFont the label's font is not touched; with one, going off sets the font to
        // null.
        if (control.onFont && control.graphic.OrNull() is TextGraphic label) label.Font = state ? control.onFont : null;
    }

    void FetchMarker(ToggleControlData control)
    {
        if (control.Marker == null || control.targetPosition == null) return;
        // The marker keeps its place on the screen while it changes parents, so the slide starts
        // at the tab that had it before.
        control.Marker.SetParent(Node, keepWorld: true);
        control.Marker.MoveTo(control.targetPosition.AnchoredPosition, MarkerSeconds);
    }
}
