namespace Lumo.App.Panel;

/// <summary>The first question to a new account: the gender.</summary>
public class LoginMessage_SexPanel : SignInStep
{
    const float FooterShare = 0.077f;

    public Toggle maleToggle, femaleToggle;
    public ToggleGroup SexGroup;
    public Label maleText, femaleText;
    public Color maleColor, femaleColor;
    public Button exitButton, nextButton;
    public LayoutItem footer;
    public float screenHeight;

    int _gender = Gender.NotChosen;

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Panels.PopPanel);
        nextButton.Clicked.Add(GoToNext);
        Offer(maleToggle, Gender.Male, maleText, maleColor);
        Offer(femaleToggle, Gender.Female, femaleText, femaleColor);
        footer.MinHeight = MathF.Ceiling(FooterShare * screenHeight);
    }

    public void GoToNext()
    {
        if (_gender == Gender.NotChosen) Say(LocaleKey.LoginMessage_SexPanel_GoToNext_Toast);
        else Panels.PushPanel(ScreenName.LoginMessage_NamePanel, _gender);
    }

    void Offer(Toggle toggle, int value, Label label, Color chosen) => toggle.Changed.Add(on =>
    {
        SexGroup.MayAllBeOff = false;
        label.Color = on ? chosen : Color.Black;
        if (on) _gender = value;
    });
}
