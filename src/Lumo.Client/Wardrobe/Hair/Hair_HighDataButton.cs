namespace Lumo.App.Panel;

/// <summary>Opens everything that there is to adjust on one part of the hair.</summary>
public class Hair_HighDataButton : EditorCell
{
    public Image icon;
    public RichLabel DisplayText;

    protected override RectNode Picture => icon.Rect;

    protected override TextGraphic Caption => DisplayText;

    public void SetData(Action action) => Get<Button>()!.Clicked.Add(action);
}
