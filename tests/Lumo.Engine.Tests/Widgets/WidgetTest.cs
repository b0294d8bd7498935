/*
 * Feeds touches into Input and runs frames until none of them waits, so that a test sees their
 * effect as soon as a helper returns. The builders make buttons, scroll areas and text fields from
 * boxes placed by their lower left corner. What happens is collected as words in Heard, and
 * AssertHeard compares and empties it, so a test can check one stage after another.
 */
using Lumo.Engine.Tests.Drawing;

namespace Lumo.Engine.Tests.Widgets;

/// <summary>Builds widgets on a canvas and plays a finger.</summary>
public abstract class WidgetTest(Output output = Output.None) : CanvasTest(output)
{
    protected List<string> Heard { get; } = [];

    protected static void Settle()
    {
        // One round of frames runs even when no input waits, so that layout and handlers get their
        // turn.
        do Frames();
        while (Input.Waiting);
    }

    protected static void Touch(TouchPhase phase, float x, float y, int finger = 0)
    {
        Input.Feed(phase, new Vector2(x, y), finger);
        Settle();
    }

    /// <summary>Never as half of a double click.</summary>
    protected static void Tap(float x, float y)
    {
        var at = new Vector2(x, y);
        while (PointerPress.IsSoonAfterLast(at)) Frames();
        TapAtOnce(x, y);
    }

    /// <summary>
    /// Without the wait of Tap, so calls in a row at one place count as a double or triple click.
    /// </summary>
    protected static void TapAtOnce(float x, float y)
    {
        Input.Tap(new Vector2(x, y));
        Settle();
    }

    /// <summary>Presses and moves in even steps, one a frame; the finger stays down.</summary>
    protected static void Drag(float x, float y, float byX, float byY, int frames = 10)
    {
        Touch(TouchPhase.Began, x, y);
        // Starts at 1 and ends at the full distance: 400 in 10 frames gives 40, 80 and so on up to
        // exactly 400.
        for (var i = 1; i <= frames; i++) Touch(TouchPhase.Moved, x + byX * i / frames, y + byY * i / frames);
    }

    protected static void Release()
    {
        // Lifts the finger where it last was, so the release itself moves nothing.
        Input.Feed(TouchPhase.Ended, Input.PointerPosition);
        Settle();
    }

    protected static RectNode Stretched(string name, Node parent)
    {
        var rect = new SceneObject(name, parent).Rect;
        (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        return rect;
    }

    protected void AssertHeard(string expected)
    {
        Assert.Equal(expected, string.Join(", ", Heard));
        Heard.Clear();
    }

    protected Button NewButton(string name, float x, float y, float size = 200, Node? parent = null)
    {
        var button = Box(x, y, size, size, parent).Add<Button>();
        button.Name = name;
        // Added before any handler of a test, so the name is heard first.
        button.Clicked.Add(() => Heard.Add(name));
        return button;
    }

    /// <summary>A view of 1000 x 1000 in the lower left corner of its parent.</summary>
    protected ScrollArea NewArea(float contentWidth, float contentHeight, Node? parent = null)
    {
        var area = Box(0, 0, 1000, 1000, parent).Add<ScrollArea>();
        area.Add<RectMask>();
        area.Content = Box(0, 0, contentWidth, contentHeight, area.Node);
        // Hangs the content by its upper left corner, so that at offset 0 its top is in view and a
        // change of size grows it downwards.
        area.Content.AnchorMin = area.Content.AnchorMax = area.Content.Pivot = Vector2.UnitY;
        (area.Horizontal, area.Vertical) = (contentWidth > 1000, contentWidth <= 1000);
        return area;
    }

    protected TextInput NewField(float y = 0, float width = 1000, float height = 100, LineType lines = LineType.Single)
    {
        var field = Box(0, y, width, height).Add<TextInput>();
        // Label and placeholder are children of this masked view, so a long text can be moved
        // under it and is cut off at the field's edge.
        field.Viewport = Stretched("viewport", field.Node);
        field.Viewport.Add<RectMask>();
        field.Placeholder = Stretched("placeholder", field.Viewport).Add<RichLabel>();
        field.TextLabel = Stretched("text", field.Viewport).Add<RichLabel>();
        field.Lines = lines;
        return field;
    }
}
