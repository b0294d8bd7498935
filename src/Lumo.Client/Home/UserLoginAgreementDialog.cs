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

    /// <summary>
    /// Shows the server's text as it comes. Asks once a second until there is one or the dialog is gone.
    /// </summary>
    public async Task GetLoginGetUserAgreement()
    {
        while (Alive)
        {
            var text = (await HttpManager.Instance.LoginGetUserAgreement()).data;
            if (Alive && !string.IsNullOrEmpty(text))
            {
                contentText.Text = text;
                return;
            }

            await Wait.Seconds(1, real: true);
        }
    }

    protected override void OnStarted()
    {
        Bind(AgreementButton, 0);
        DisAgreementButton.Clicked.Add(Decline);
    }

    void Decline()
    {
        UIDialogManager.Instance.Toast(
            Locale.GetText(LocaleKey.UserLoginAgreementDialog_AtFirstFrame_AddListener_Toast), 2);
        if (++count >= 2) Loop.Quit();
    }
}
