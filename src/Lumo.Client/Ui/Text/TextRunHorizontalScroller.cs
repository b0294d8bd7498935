/*
 * Scrolls by lowering the left padding of the row each frame and adding the length of one copy
 * back when that much has passed, which cannot be seen because the copies are identical. Init
 * comes before Run, as it measures that length, and it needs at least one label in textList.
 */
namespace Lumo.App.UI;

/// <summary>An endless marquee: identical copies of a text, side by side, that move to the left.</summary>
public class TextRunHorizontalScroller : Component
{
    /// <summary>Units a frame.</summary>
    public int speed;

    public List<Label> textList = [];
    public RowGroup layoutGroup;

    float _leftOffset;
    bool _running;

    public void Init(RectNode parent, string text, Color color)
    {
        Node.SetParent(parent, keepWorld: false);
        Rect.SetSize(Axis.Horizontal, parent.Area.Width);
        Rect.SetSize(Axis.Vertical, parent.Area.Height);
        (Node.LocalPosition, Node.LocalScale) = (Vector3.Zero, Vector3.One);
        foreach (var label in textList) (label.Text, label.Color) = (text, color);
        SetPadding(0);
        // The width is read after SetPadding has rebuilt the row, so that it belongs to the new
        // text.
        _leftOffset = -(textList[0].Rect.Area.Width + layoutGroup.Spacing);
        Run();
    }

    public void Run()
    {
        if (_running) return;
        _running = true;
        Advance();
    }

    public void Stop() => _running = false;

    protected override void OnFrame()
    {
        if (_running) Advance();
    }

    void Advance()
    {
        var left = layoutGroup.Padding.Left - speed;
        // Keeping the overshoot avoids a jerk: with a length of 120, a padding of -118 and a speed
        // of 5, -123 becomes -3.
        SetPadding(left <= _leftOffset ? (int)(left - _leftOffset) : left);
    }

    void SetPadding(int left)
    {
        layoutGroup.Padding = layoutGroup.Padding with { Left = left };
        Ui.Rebuild(layoutGroup.Rect);
    }
}
