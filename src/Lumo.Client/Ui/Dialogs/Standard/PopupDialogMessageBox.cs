/*
 * Shows a message with a single button.
 */
namespace Lumo.App.Panel;

public class PopupDialogMessageBox : StandardDialog
{
    public RichLabel contentText;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
        // The highlight is 0 whatever defaultButton says, as there is only one button.
        SetUp(title, buttonTexts, 0, (button1, button1Text));
        SetContent(contentText, content);
    }
}
