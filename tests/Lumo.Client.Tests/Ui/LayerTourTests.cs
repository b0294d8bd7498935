using Lumo.App.Panel;

namespace Lumo.Client.Tests;

public class LayerTourTests : AppTest
{
    static UIDialogManager Dialogs => UIDialogManager.Instance;

    [Fact]
    public void Pages_dialogs_toast_banner_and_mask_stack_over_the_home_screen_and_go_again()
    {
        HaveSignedIn();
        StartApp();
        Reach(ScreenName.MainPanel);
        List<string> answers = [];
        var setting = new SettingChangePanel.SettingChangePanelData
        {
            title = "Shadows",
            settingDisplayNames = ["Off", "Medium", "High"],
            currentSelection = 1
        };

        Assert.True(Panels.PushPanel(ScreenName.SettingChangePanel, setting));
        Advance(0.1);
        Picture("tour-1-sliding");
        Assert.False(Panels.PushPanel(ScreenName.SettingChangePanel, setting));
        Reach(ScreenName.SettingChangePanel);

        Dialogs.ShowDialogMessageBox("Saved", "Your settings are safe.", "OK", _ => answers.Add("behind"));
        Dialogs.ShowDialog2Buttons("Restart?", "Shadows change then.", "Later", "Now", _ => answers.Add("front"));
        Dialogs.Toast("Copied", 2);
        UINotificationManager.Instance.CreateNotification2Button(new()
        {
            title = "Ada",
            content = "invites you to the garden",
            countdown = 60,
            agreeCallback = () => answers.Add("banner")
        });
        Play("""
            wait 0.5
            picture tour-2-all-layers
            key back
            tap acceptButton
            tap text Now
            tap text OK
            wait gone PopupDialogMessageBox
            """);
        Assert.Equal(["banner", "front", "behind"], answers);
        Assert.Equal(ScreenName.SettingChangePanel, Panels.GetCurrentPanelName());

        Play("key back");
        Reach(ScreenName.MainPanel);
        Dialogs.ShowReconnectMask();
        Play("wait 2\npicture tour-3-reconnecting");
        Dialogs.HideReconnectMask();
        Play("wait gone ReconnectMask");
        Assert.False(Dialogs.dialogPresent);
    }
}
