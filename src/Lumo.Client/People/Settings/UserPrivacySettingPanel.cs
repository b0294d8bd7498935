using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App.User;

public class UserPrivacySettingPanel : BasePanel
{
    public Button exitButton, blackListButton;

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Close);
        Opens(blackListButton, ScreenName.UserBlackListPanel, () => $"{DataManager.Instance.userInfo?.id}");
    }
}
