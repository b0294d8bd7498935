using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>Redeems a friend's invitation code. Only a link leads here.</summary>
public class LoginInvitePanel : SlidingPanel
{
    public TextInput codeInput;
    public Button loginButton, buttonBack;

    bool _logingIn;

    protected override TextInput Field => codeInput;

    public override void OnLoad(object? data)
    {
        loginButton.Clicked.Add(() => Login().Forget());
        buttonBack.Clicked.Add(Panels.PopPanel);
        codeInput.Changed.Add(CheckCode);
    }

    public override void OnBeforeEnter() => (codeInput.Text, loginButton.Interactable) = ("", false);

    public void CheckCode(string text)
    {
        loginButton.Interactable = text.Length == codeInput.CharacterLimit;
        if (loginButton.Interactable) Login().Forget();
    }

    public async Task Login()
    {
        if (_logingIn) return;
        (_logingIn, loginButton.Interactable) = (true, false);
        var result = await Dialogs.WhileLoading(HttpManager.Instance.CheckInviteCode(codeInput.Text));
        _logingIn = false;
        if (result is not { Ok: true, data: true })
        {
            Dialogs.Toast(result.error, 3);
            if (result.IsRefused) codeInput.Text = "";
            else loginButton.Interactable = true;
        }
        else if (DataManager.Instance.IsComplete)
        {
            Say("LoginInvitePanel/Template/redeemed");
            Panels.PopPanel();
        }
        else
        {
            Panels.PushPanel(ScreenName.LoginMessage_NameSex);
        }
    }
}
