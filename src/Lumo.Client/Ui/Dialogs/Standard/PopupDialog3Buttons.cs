/*
 * Offers three buttons that answer 0, 1 and 2.
 */
namespace Lumo.App.Panel;

public class PopupDialog3Buttons : StandardDialog
{
    public Label contentText;
    public Button button2, button3;
    public TextGraphic button2Text, button3Text;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
        // The default is passed on unchanged as an index, so 2 highlights the third button.
        SetUp(
            title, buttonTexts, defaultButton, (button1, button1Text), (button2, button2Text), (button3, button3Text));
        SetContent(contentText, content);
    }
}
