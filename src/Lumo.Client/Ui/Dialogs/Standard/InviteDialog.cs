namespace Lumo.App.Panel;

/// <summary>Its words are the template's. The buttons report 0 to ignore, 1 to accept, 2 to refuse.</summary>
public class InviteDialog : BaseDialog
{
    public Label titleText, contentText, button1Text, button2Text, button3Text;
    public Button button1, button2, button3;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0) =>
        throw new NotImplementedException("This dialog takes an invitation.");

    public void InitDialog(object? data)
    {
        Bind(button1, 0);
        Bind(button2, 1);
        Bind(button3, 2);
    }
}
