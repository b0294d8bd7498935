/*
 * Asks a question with two buttons; an empty content hides its label and takes no room.
 */
namespace Lumo.App.Panel;

public class PopupDialog2Buttons : TwoButtonDialog
{
    public RichLabel contentText;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
        SetUp(title, buttonTexts, defaultButton);
        SetContent(contentText, content);
    }
}
