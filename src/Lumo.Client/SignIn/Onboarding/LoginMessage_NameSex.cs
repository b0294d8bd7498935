using Lumo.App.Login;

namespace Lumo.App.Panel;

/// <summary>Asks an invited user for nickname and gender at once.</summary>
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
    }

    public async Task GoToNext()
    {
        if (await Form.Check() is not { } name) return;
        var male = sexGroup.FirstOn().OrNull()?.Node.SiblingIndex == 0;
        LoginPreviewPanel.OpenToRegister(new() { name = name, gender = male ? Gender.Male : Gender.Female });
    }
}
