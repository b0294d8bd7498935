namespace Lumo.Engine.Tests.Drawing;

/// <summary>A running engine with one screen canvas.</summary>
public abstract class CanvasTest : EngineTest
{
    protected static readonly Color Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1);

    protected CanvasTest(Output output = Output.None) : base(options => options.Output = output) => Root = NewCanvas(0);

    protected RectNode Root { get; }

    protected static RectNode NewCanvas(int order)
    {
        var root = new SceneObject("Canvas", rect: true);
        root.Add<Canvas>().Order = order;
        root.Add<PointerGate>();
        return root.Rect;
    }

    /// <summary>A rectangle by its lower left corner in its parent.</summary>
    protected RectNode Box(float x, float y, float width, float height, Node? parent = null)
    {
        var rect = new SceneObject("Box", parent.OrNull() ?? Root).Rect;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = default;
        (rect.AnchoredPosition, rect.SizeDelta) = (new Vector2(x, y), new Vector2(width, height));
        return rect;
    }

    protected Image Surface(float x, float y, float width, float height, Color color, Node? parent = null)
    {
        var image = Box(x, y, width, height, parent).Add<Image>();
        image.Color = color;
        return image;
    }

    protected RichLabel Text(string text, float width = 1000, Node? parent = null)
    {
        var label = Box(0, 0, width, 400, parent).Add<RichLabel>();
        (label.Text, label.Size, label.Color) = (text, 40, Color.Black);
        return label;
    }
}
