namespace Lumo.Engine;

/// <summary>What layout remembers of a rectangle.</summary>
internal struct LayoutState()
{
    /// <summary>Its own layout must be done again.</summary>
    public bool Dirty = true;

    /// <summary>Something at or below it must be looked at.</summary>
    public bool Below;

    /// <summary>
    /// Whether the measures of the content hold. While they do, somebody above depends on the content.
    /// </summary>
    public bool WidthsKnown, HeightKnown;

    public float MinWidth, Width, Height, HeightAtWidth;

    public Vector2 ArrangedSize;

    /// <summary>Its size depends on the parent's in a way that anchors do not show.</summary>
    public bool FollowsParent;

    public readonly bool Measured => WidthsKnown || HeightKnown;
}
