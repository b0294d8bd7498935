using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App.User;

/// <summary>The own profile, and the ways to change it.</summary>
public class UserEditPanel : BasePanel
{
    public Button exitButton, modifyButton, introduceButton, logout;
    public RawImageControl profilePicture;
    public RichLabel nickName, introduce, uidText;
    public Label sex;

    static UserInformation? Me => DataManager.Instance.userInfo;

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Close);
        var showChanges = new ProduceAssetPanelData { onExitBefore = ShowProfile };
        Opens(modifyButton, ScreenName.ModifyNamePanel, () => showChanges);
        Opens(introduceButton, ScreenName.UserEditIntroducePanel, () => showChanges);
        Opens(logout, ScreenName.UserApplyDeactivatePanel);
        ShowProfile();
        profilePicture.ShowOwn().Forget();
    }

    void ShowProfile()
    {
        if (Me is not { } me) return;
        if (me.name != "") nickName.Text = me.name;
        introduce.Text =
            me.intro != "" ? me.intro : Locale.GetText(LocaleKey.UserEditIntroducePanel_OnLoad_introduce_text);
        uidText.Text = me.uid ?? "";
        sex.Text = Locale.GetText(
            me.gender == 0 ? LocaleKey.UserEditPanel_OnLoad_sex_text : LocaleKey.UserEditPanel_OnLoad_sex_text1);
    }
}
