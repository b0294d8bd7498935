namespace Lumo.Engine;

/// <summary>
/// The enabled components of one rectangle that bear on layout. Sizes that nobody asks for are negative.
/// </summary>
internal struct LayoutParts
{
    public RectNode Rect;
    public LayoutGroup? Group;
    public LayoutItem? Item;
    public SizeFit? Fitter;
    public AspectFit? Aspect;
    public TextGraphic? Label;
    public Vector2? Picture;

    public readonly bool Ignored => Item != null && Item.Ignore;

    public static LayoutParts Of(RectNode rect)
    {
        var parts = new LayoutParts { Rect = rect };
        var components = rect.Object.Components;
        for (var i = 1; i < components.Count; i++)
        {
            if (!components[i].Enabled) continue;
            switch (components[i])
            {
                case TextGraphic label:
                    parts.Label = label;
                    break;
                case Image image when image.Sprite != null:
                    parts.Picture = image.Sprite.Size;
                    break;
                case RawImage raw when raw.Texture != null:
                    parts.Picture = new Vector2(raw.Texture.Width, raw.Texture.Height) * Vector2.Abs(raw.Uv.Size);
                    break;
                case LayoutGroup group:
                    parts.Group = group;
                    break;
                case LayoutItem item:
                    parts.Item = item;
                    break;
                case SizeFit fitter:
                    parts.Fitter = fitter;
                    break;
                case AspectFit aspect when aspect.Ratio > 0:
                    parts.Aspect = aspect;
                    break;
            }
        }

        return parts;
    }

    public readonly float Asked(Axis axis) => Item == null ? -1 : axis == Axis.Horizontal ? Item.Width : Item.Height;

    public readonly float Flex(Axis axis) =>
        Item == null ? -1 : axis == Axis.Horizontal ? Item.FlexWidth : Item.FlexHeight;

    public readonly float Least(Axis axis) =>
        Item == null ? 0 : Math.Max(0, axis == Axis.Horizontal ? Item.MinWidth : Item.MinHeight);

    public readonly Fit Fits(Axis axis) =>
        Fitter == null ? Fit.Free : axis == Axis.Horizontal ? Fitter.Horizontal : Fitter.Vertical;

    public readonly bool Follows(AspectMode mode) => Aspect != null && Aspect.Mode == mode;

    public readonly float Limited(Axis axis, float length)
    {
        var most = Item == null ? -1 : axis == Axis.Horizontal ? Item.MaxWidth : Item.MaxHeight;
        return Math.Max(Least(axis), most >= 0 ? Math.Min(length, most) : length);
    }
}
