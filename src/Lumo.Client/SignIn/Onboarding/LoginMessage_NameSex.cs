using Lumo.App.Data;
using Lumo.App.Login;

namespace Lumo.App.Panel;

/// <summary>Asks an invited user for nickname and gender at once, and keeps both in the account's record.</summary>
public class LoginMessage_NameSex : SlidingPanel
{
    public TextInput nameInput;
    public Button exitButton, nextButton;

    /// <summary>Its first child means male.</summary>
    public ToggleGroup sexGroup;

    protected override TextInput Field => nameInput;

    NicknameForm Form => field ??= new(nameInput, nextButton,
        LocaleKey.LoginMessage_NameSex_GoToNext_Toast, LocaleKey.LoginMessage_NameSex_GoToNext_Toast1);

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Panels.PopPanel);
        Form.Bind(GoToNext);
        LocalDataStore.Instance.DeleteKey(LocalDataStore.UserIdKey);

        // The id stays: the avatar is made for it, and it is stored again for the next start.
        DataManager.Instance.userInfo = new() { id = DataManager.Instance.userInfo?.id ?? 0 };
    }

    public async Task GoToNext()
    {
        if (await Form.Check() is not { } name || DataManager.Instance.userInfo is not { } user) return;

        var male = sexGroup.FirstOn().OrNull()?.Node.SiblingIndex == 0;
        (user.name, user.gender) = (name, male ? Gender.Male : Gender.Female);
        LoginPreviewPanel.OpenToRegister(null);
    }
}
