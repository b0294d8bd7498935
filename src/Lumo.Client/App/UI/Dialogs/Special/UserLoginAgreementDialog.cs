namespace Lumo.App.Panel;

/// <summary>The terms at the first start. Declining warns once, then ends the program.</summary>
public class UserLoginAgreementDialog : BaseDialog
{
    public RichLabel contentText;
    public Button AgreementButton, DisAgreementButton;

    int count;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
    }

    /// <param name="callback">The manager calls it, not the dialog.</param>
    public void InitDialog(string content, DialogCallback? callback) => contentText.Text = content;

    protected override void OnStarted()
    {
        Bind(AgreementButton, 0);
        DisAgreementButton.Clicked.Add(Decline);
    }

    void Decline()
    {
        UIDialogManager.Instance.Toast(Locale.GetText(LocaleKey.UserLoginAgreementDialog_AtFirstFrame_AddListener_Toast), 2);
        if (++count >= 2) Loop.Quit();
    }
}
