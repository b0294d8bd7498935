namespace Lumo.App;

/// <summary>On the root of everything that can be stuck onto the stage.</summary>
public abstract class StickerBase : Component
{
    /// <summary>Its size when it was made.</summary>
    public Vector2 originalSize;

    /// <summary>Of its asset; empty for one that was not chosen from a list.</summary>
    public string Address { get; internal set; } = "";

    /// <summary>How much larger it is shown than it was made.</summary>
    public abstract float Zoom { get; }

    /// <summary>The size that it has on the canvas.</summary>
    public virtual Vector2 ShownSize => Rect.Area.Size;

    public virtual void SetScale(float x, float y)
    {
    }

    /// <summary>It was put into the border, or back onto the canvas.</summary>
    internal virtual void Fit(Vector2 size, bool inBorder)
    {
    }

    protected override void OnCreated() => originalSize = Rect.SizeDelta;
}
