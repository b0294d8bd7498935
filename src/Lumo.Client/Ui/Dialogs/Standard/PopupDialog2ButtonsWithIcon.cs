/*
 * Asks a question with two buttons and a picture, which the caller sets in a separate call after
 * InitDialog.
 */
namespace Lumo.App.Panel;

public class PopupDialog2ButtonsWithIcon : TwoButtonDialog
{
    public RawImage icon;
    public Label contentText;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
        SetUp(title, buttonTexts, defaultButton);
        SetContent(contentText, content);
    }

    public void SetIcon(Texture? icon) => this.icon.Texture = icon;
}
