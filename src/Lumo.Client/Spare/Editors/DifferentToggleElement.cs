namespace Lumo.App.Panel;

/// <summary>A row that is as high as its icon and its text need.</summary>
public class DifferentToggleElement : EditorCell
{
    public Image Icon;
    public RichLabel DisplayText;

    protected override RectNode Picture => Icon.Rect;

    protected override TextGraphic Caption => DisplayText;
}
