namespace Lumo.App.Panel;

public class PopupDialog2ButtonsWithInput : TwoButtonDialog
{
    public TextInput iptContent;
    public TextGraphic placeholder;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
        SetUp(title, buttonTexts, defaultButton);
        placeholder.Text = content;
    }

    protected override void OnClick(int result) =>
        UIDialogManager.Instance.DialogResult(this, result, iptContent.Text == "" ? placeholder.Text : iptContent.Text);
}
