/*
 * Shows a message with one button and one or more pictures.
 */
namespace Lumo.App.Panel;

public class PopupDialog1ButtonsWithIcon : StandardDialog
{
    public Node iconContainer;
    public RawImage icon;
    public Label contentText;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
        // Null highlights nothing, so defaultButton has no effect here.
        SetUp(title, buttonTexts, null, (button1, button1Text));
        SetContent(contentText, content);
    }

    public void SetIcon(List<Texture> icons)
    {
        if (icons.Count == 1) icon.Texture = icons[0];
        if (icons.Count < 2) return;
        // The icon is the pattern for the copies, so it is hidden only after the last one.
        foreach (var texture in icons) Copy(icon, iconContainer).Texture = texture;
        icon.Object.Active = false;
    }
}
