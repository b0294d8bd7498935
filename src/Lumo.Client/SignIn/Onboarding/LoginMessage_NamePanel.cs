using Lumo.App.Data;
using Lumo.App.Login;

namespace Lumo.App.Panel;

/// <summary>The second question to a new account: the nickname. Opened with the chosen gender.</summary>
public class LoginMessage_NamePanel : SignInStep
{
    public TextInput nameInput;
    public Button exitButton, nextButton;

    int _gender = Gender.NotChosen;

    protected override TextInput Field => nameInput;

    NicknameForm Form => field ??= new(nameInput, nextButton,
        LocaleKey.LoginMessage_NamePanel_GoToNext_Toast, LocaleKey.LoginMessage_NamePanel_GoToNext_Toast1);

    public override void OnLoad(object? data)
    {
        if (data != null) ParseTool.IntTryParse(data.ToString(), out _gender);
        if (_gender == Gender.NotChosen) return;
        exitButton.Clicked.Add(Panels.PopPanel);
        Form.Bind(GoToNext);
        nameInput.Text = LoginManager.Instance.AccountName;
    }

    public async Task GoToNext()
    {
        if (await Form.Check() is { } name)
            LoginPreviewPanel.OpenToRegister(new UserInformation { name = name, gender = _gender });
    }
}
