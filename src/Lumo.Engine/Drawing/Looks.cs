namespace Lumo.Engine;

/// <summary>
/// The components of one object that bear on drawing. Canvas and gate are given in any state, the others when enabled.
/// </summary>
internal struct Looks
{
    public Graphic? Graphic;

    /// <summary>A plain surface below another graphic of the same object.</summary>
    public Graphic? Ground;

    public Canvas? Canvas;
    public PointerGate? Gate;
    public UiGroup? Group;
    public Border? Border;
    public GradientEffect? Gradient;
    public SoftShadow? Shadow;
    public TextOutline? Outline;
    public bool Masks;

    Vector4 _radii;

    public static Looks Of(SceneObject o)
    {
        var looks = default(Looks);
        var components = o.Components;
        for (var i = 1; i < components.Count; i++)
        {
            switch (components[i])
            {
                case Graphic graphic when graphic.Enabled && !graphic.MeasureOnly:
                    var below = looks.Graphic != null && graphic is Image image && image.Sprite == null;
                    (looks.Ground, looks.Graphic) = below ? (graphic, looks.Graphic) : (looks.Graphic, graphic);
                    break;
                case RoundedCorners corners when corners.Enabled:
                    looks._radii = corners.Radii;
                    break;
                case Canvas canvas:
                    looks.Canvas = canvas;
                    break;
                case PointerGate gate:
                    looks.Gate = gate;
                    break;
                case UiGroup group when group.Enabled:
                    looks.Group = group;
                    break;
                case Border border when border.Enabled:
                    looks.Border = border;
                    break;
                case GradientEffect gradient when gradient.Enabled:
                    looks.Gradient = gradient;
                    break;
                case SoftShadow shadow when shadow.Enabled:
                    looks.Shadow = shadow;
                    break;
                case TextOutline outline when outline.Enabled:
                    looks.Outline = outline;
                    break;
                case RectMask mask when mask.Enabled:
                    looks.Masks = true;
                    break;
            }
        }

        return looks;
    }

    public readonly Vector4 RadiiFor(Vector2 size) =>
        Vector4.Clamp(_radii, default, new Vector4(Math.Max(0, Math.Min(size.X, size.Y) / 2)));

    /// <summary>
    /// Whether the object may put anything inside the view. Text can overflow its rectangle, so it is judged later.
    /// </summary>
    public readonly bool Shows(Box bounds, Box view)
    {
        if (Graphic is TextGraphic) return true;
        if (Shadow != null) return !bounds.Grown(Shadow.Blur * 3 + Math.Abs(Shadow.Drop)).Within(view).Empty;
        return (Graphic != null || Border != null) && !bounds.Within(view).Empty;
    }
}
