using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo.App.User;

/// <summary>For operators: become another account, or make a new one.</summary>
public class UserChangePanel : BasePanel
{
    const float ErrorSeconds = 3, SettleSeconds = 0.5f;

    public Button exitButton, changeButton, addButton;

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Close);
        addButton.Clicked.Add(() => AdminQuickRegister(""));
        changeButton.Clicked.Add(() => Panels.AlertMessageBox(
            Locale.GetText(LocaleKey.UserChangePanel_OnLoad_AddListener_AlertMessageBox),
            Locale.GetText(LocaleKey.UserChangePanel_OnLoad_AddListener_AlertMessageBox1),
            Locale.GetText(LocaleKey.UserChangePanel_OnLoad_AddListener_AlertMessageBox2),
            Locale.GetText(LocaleKey.UserChangePanel_OnLoad_AddListener_AlertMessageBox3),
            identifier => AdminQuickRegister(identifier).Forget(), null, canInput: true));
    }

    /// <param name="identifier">The account to become; without one, a new account is made and its id shown.</param>
    public async Task AdminQuickRegister(string identifier)
    {
        if (identifier == "")
        {
            await HttpManager.Instance.AdminQuickRegister();
            return;
        }

        var change = await HttpManager.Instance.AdminQuickLogin("", identifier);
        if (change is { Ok: true, data: true }) await Dialogs.WhileLoading(EnterAccount());
        else Dialogs.Toast(change.error, ErrorSeconds);
    }

    static async Task EnterAccount()
    {
        var account = DataManager.Instance;
        await account.LoginAsOther();
        DraftDataManager.Instance.Init();
        if (!account.ready || !account.loggedIn || account.userInfo is not { } user) return;
        if (string.IsNullOrEmpty(user.name))
        {
            // The way back leads to the sign-in, and not into the pages of the account before.
            Panels.PushPanel(ScreenName.LoginStartPanel);
            await Wait.Until(() => !Panels.PanelChanging);
            Panels.PushPanel(ScreenName.LoginMessage_SexPanel);
            return;
        }

        var config = account.GetCurrentCharacterConfig();
        var loaded = await CharacterManager.Instance.CreatePlayer(user.id, Vector3.Zero, config);
        CameraManager.Instance.GetController()!.Object.Active = true;
        CameraDirector.Instance.SetCameraStatus(CameraDirector.CameraStatus.Default, 0);
        await Wait.Seconds(SettleSeconds);
        if (loaded) Panels.PushPanel(UIPanelManager.mainPanel);
        else EngineLog.Warn($"The avatar of {user.id} could not be loaded.");
    }
}
