using System.Globalization;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.AssetBundles;

namespace Lumo.App.User;

/// <summary>The menu of the settings.</summary>
public class UserSettingPanel : BasePanel
{
    const float BytesInMegabyte = 1024 * 1024;

    public Button exitButton, aboutButton, quitButton, cleanButton, cleanBundleButton;
    public Button graphicSettingsButton, opinionButton, userEditButton, privacySettingButton;

    /// <param name="data">Its exit action runs whenever the menu leaves the screen.</param>
    public override void OnLoad(object? data)
    {
        if (data is ProduceAssetPanelData given) _data = given;
        exitButton.Clicked.Add(Close);
        Opens(userEditButton, ScreenName.UserEditPanel);
        Opens(privacySettingButton, ScreenName.UserPrivacySettingPanel);
        Opens(graphicSettingsButton, ScreenName.UserGraphicSettingPanel);
        Opens(opinionButton, ScreenName.UserChooseQuestionTypePanel);
        Opens(aboutButton, ScreenName.UserAboutPanel);
        cleanButton.Clicked.Add(CleanLocalData);
        cleanBundleButton.Clicked.Add(CleanBundleData);
        quitButton.Clicked.Add(QuitCurrentUser);
    }

    public override void OnExit() => _data.onExit?.Invoke();

    public async Task CleanLocalData()
    {
        var cleaned = await Dialogs.WhileLoading(DataManager.Instance.CleanLocalData());
        var megabytes = (cleaned.data / BytesInMegabyte).ToString("N2", CultureInfo.InvariantCulture);
        Dialogs.ShowDialogMessageBox(
            Locale.GetText(LocaleKey.UserSettingPanel_CleanLocalData_ShowDialogMessageBox),
            Locale.GetText(LocaleKey.UserSettingPanel_CleanLocalData_ShowDialogMessageBox1, megabytes),
            Locale.GetText(LocaleKey.UserSettingPanel_CleanLocalData_ShowDialogMessageBox2), null);
    }

    public async Task CleanBundleData()
    {
        await Dialogs.WhileLoading(AssetManager.Instance.CleanLocalBundleData());
        Dialogs.ShowDialogMessageBox(
            Locale.GetText(LocaleKey.UserSettingPanel_CleanBundleData_ShowDialogMessageBox),
            Locale.GetText(LocaleKey.UserSettingPanel_CleanBundleData_ShowDialogMessageBox1),
            Locale.GetText(LocaleKey.UserSettingPanel_CleanBundleData_ShowDialogMessageBox2), null);
    }

    async Task QuitCurrentUser()
    {
        if (!await Dialogs.Ask(LocaleKey.UserSettingPanel_OnLoad_AddListener_ShowDialog2Buttons)) return;
        if (SignOut.MustWait || !await Dialogs.WhileLoading(SignOut.Run()))
            Say(LocaleKey.UserSettingPanel_QuitCurrentUser_Toast);
    }
}
