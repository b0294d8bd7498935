namespace Lumo.App.UI;

/// <summary>How one graphic of a <see cref="FeedTopToggle"/> looks on and off.</summary>
[Serializable]
public class FeedControlToggle
{
    public Graphic? onGraphic;
    public RectNode? onGraphicRT;
    public Color onColor, offColor;
    public float onScale = 1, offScale = 1;

    /// <summary>Takes the place of the other once the tab is off.</summary>
    public Graphic? offGraphic;

    public Node? Marker, targetPosition;
}
