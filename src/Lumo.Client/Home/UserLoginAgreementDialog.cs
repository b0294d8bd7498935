namespace Lumo.App.Panel;

/// <summary>The terms at the first start. Declining warns once, then ends the program.</summary>
public class UserLoginAgreementDialog : BaseDialog
{
    /// <summary>Above it the picture behind the sheet still shows.</summary>
    const float MostHeight = 900;

    public RichLabel contentText;
    public ScrollArea scroll;
    public Button AgreementButton, DisAgreementButton;

    int _count;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
    }

    /// <param name="callback">The manager calls it, not the dialog.</param>
    public void InitDialog(string content, DialogCallback? callback) => Show(content);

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
                Show(text);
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

    void Show(string text)
    {
        contentText.Text = text;
        LimitHeight(scroll, MostHeight);
    }

    void Decline()
    {
        UIDialogManager.Instance.Toast(
            Locale.GetText(LocaleKey.UserLoginAgreementDialog_AtFirstFrame_AddListener_Toast), 2);
        if (++_count >= 2) Loop.Quit();
    }
}
