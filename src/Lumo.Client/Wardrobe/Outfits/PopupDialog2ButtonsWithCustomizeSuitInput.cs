namespace Lumo.App.Panel;

/// <summary>Asks for the name of an outfit, which may also be empty.</summary>
public class PopupDialog2ButtonsWithCustomizeSuitInput : PopupDialog2ButtonsWithInput, ISuitNameDialog
{
    public void Init(string title, string placeholderValue, string content, string[] buttonTexts, int defaultButton)
    {
        InitDialog(title, placeholderValue, buttonTexts, defaultButton);
        iptContent.Text = content;
    }

    protected override void OnClick(int result) =>
        UIDialogManager.Instance.DialogResult(this, result, iptContent.Text);
}
