using Lumo.App.Panel;

namespace Lumo.App.User;

/// <summary>The first step of closing the account: why, and how to reach the user.</summary>
public class UserApplyDeactivatePanel : BasePanel
{
    public Button exitButton, nextButton;
    public TextInput messageInput, contactInput;

    public override void OnLoad(object? data)
    {
        messageInput.Text = contactInput.Text = "";
        exitButton.Clicked.Add(Close);
        Opens(nextButton, ScreenName.UserDeactivatePanel, () => new[] { messageInput.Text, contactInput.Text });
    }
}
