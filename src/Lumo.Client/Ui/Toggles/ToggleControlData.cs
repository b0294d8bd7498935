namespace Lumo.App.UI;

public enum TranslateType { none, scale, textSize }

/// <summary>How one graphic of a tab looks while the tab is on and while it is off.</summary>
public class ToggleControlData
{
    public Graphic? graphic;
    public Color onColor, offColor;

    /// <summary>An underline that all tabs of a bar share, and its place under this tab.</summary>
    public RectNode? Marker, targetPosition;

    /// <summary>What changes beside the colour.</summary>
    public TranslateType translateType;

    public int textFrontOnSize, textFrontOffSize;
    public float onScale = 1, offScale = 1;

    /// <summary>
    /// The font of a label while the tab is on; off, it has the regular one. None leaves the font alone.
    /// </summary>
    public Font? onFont;

    public RectNode? GraphicTransform => graphic.OrNull()?.Rect;
}
