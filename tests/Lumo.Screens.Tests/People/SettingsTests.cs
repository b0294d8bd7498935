/*
 * Walks through the pages behind the player's own profile: settings, feedback, reports, the
 * introduction, signing out and closing the account. The constructor signs in, starts the app and
 * opens the profile tab, so a test begins there. A tap only starts a change of page, which is why
 * Reach waits for the named panel before the next step or assert. Server.Switches makes single
 * requests go wrong, while Requests, Stack and the data managers show what the app sent and kept.
 */
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.User;
using Lumo.Server;

namespace Lumo.Client.Tests;

public class SettingsTests : SignInTest
{
    /// <summary>
    /// Runs before each test, as xUnit makes a new instance for each. The sign-in and the language
    /// come before StartApp, because the app is to open on MainPanel and the scripts look for
    /// English wording.
    /// </summary>
    public SettingsTests()
    {
        HaveSignedIn();
        Settings.Set("language", "en");
        StartApp();
        Reach(ScreenName.MainPanel);
        Play("tap tabbedNavigator/information");
    }

    [Fact]
    public void A_round_through_the_settings()
    {
        Play("tap settingButton\nwait UserSettingPanel\npicture settings");

        Play("""
            tap graphicSettingsButton
            wait cover
            picture settings-graphics
            tap presetSetting
            tap text "My own"
            wait gone cover
            tap shadowSetting
            picture settings-graphics-sheet
            tap UIGraphicDialog/buttons1
            wait gone UIGraphicDialog
            tap hdrToggle
            picture settings-graphics-custom
            """);
        var graphics = GraphicSettingsManager.Instance;
        // "My own" is preset 3, and the choice made on the sheet is shadow level 0. Both are read
        // before the defaults are loaded again.
        Assert.Equal((3, 0), (graphics.GetPreset(), graphics.GetShadowLevel()));
        Play("tap loadDefaultSettingButton\ntap PopupDialog2Buttons/button2\nwait cover\ntap exitButton");

        // 3 << 19 is 3 * 524288 = 1572864 bytes, or 1.5 MiB, which the dialog has to show as 1.50.
        // The file must be there before cleanButton is tapped.
        File.WriteAllBytes(Path.Combine(Folders.Data, "old.jpg"), new byte[3 << 19]);
        Reach(ScreenName.UserSettingPanel);
        Play("tap cleanButton\nwait PopupDialogMessageBox\npicture settings-cache");
        Assert.Contains("1.50", SceneObject.First<PopupDialogMessageBox>()!.contentText.Text);
        Play("tap PopupDialogMessageBox/button1\ntap cleanBundleButton\ntap PopupDialogMessageBox/button1");

        Play("tap privacySettingButton\nwait blackListButton\npicture settings-privacy\ntap exitButton");
        Reach(ScreenName.UserSettingPanel);
        Play("tap aboutButton\nwait UserAboutCell\nwait 0.5\npicture settings-about");
        // Ten taps on the logo lead to a single question to the server whether this account is an
        // operator.
        for (var i = 0; i < 10; i++) Play("tap logoButton");
        Until(() => Asked("/user/operator/is") == 1);
        Play("tap exitButton");
        Reach(ScreenName.UserSettingPanel);
    }

    [Fact]
    public void Feedback_goes_out_with_its_pictures_and_leads_back_to_the_settings()
    {
        Play("tap settingButton");
        Reach(ScreenName.UserSettingPanel);
        var picture = Path.Combine(Folders.Data, "shot.png");
        File.WriteAllBytes(picture, Texture.White.ToPng());

        // The first send has no text and is turned down with a hint. The first tap on the photo
        // cell comes before any choose step, so it meets a computer without a file dialog. From
        // then on choose names the file that the next tap picks.
        Play($"""
            tap opinionButton
            wait UserChooseQuestionTypePanel
            picture feedback-types
            tap ButtonPanel/Button
            wait UserFeedbackPanel
            tap sendOpinionButton
            wait text "Tell us what happened first"
            tap opinionInput
            type The cable car is late.
            tap PhotoCell/add
            wait text "To choose a file, please install zenity on this computer first"
            choose {picture}
            tap PhotoCell/add
            wait PhotoCell[2]
            choose film.mp4
            tap PhotoCell[2]/add
            wait 0.5
            picture feedback-form
            """);
        // The first attempt fails and the form stays open with its contents, so the second tap on
        // the same button can send them.
        Server.Switches.Add(new("/user/feedback", Lumo.Server.Outcome.Fail) { Times = 1 });
        Play("tap sendOpinionButton\nwait 1\npicture feedback-failed\ntap sendOpinionButton");
        Reach(ScreenName.UserSettingPanel);
        // Both feedback pages must be gone from the stack, not merely covered by the settings.
        Assert.Equal("MainPanel UserSettingPanel", Stack);
        var sent = Requests.Last(request => request.Path == "/user/feedback").Fields;
        Assert.Equal("Something does not work", sent["label"]);
        // The pattern covers the whole field and has room for one address only, so film.mp4 must
        // not have added a second. The picture was a PNG but is listed with the ending jpg.
        Assert.Matches(@"^https://[\w.]+/user/feedback/lumo-user-feedback-image-\d+-\d+\.jpg$", sent["screenshotList"]);
    }

    [Fact]
    public void A_report_leads_back_to_where_it_began()
    {
        // Signing Ada in on the server gives the report an account that exists there.
        var accused = Server.Switches.SignIn("13900000001", "Ada").Id;
        Panels.PushPanel(ScreenName.UserPrivacySettingPanel);
        Reach(ScreenName.UserPrivacySettingPanel);
        // The person is both the source and the accused, as the report is about a user and not
        // about something they posted. lastPanel decides where the app goes after sending: the two
        // report pages leave the stack and the privacy page is on top again.
        Panels.PushPanel(ScreenName.UserChooseReportPanel, new ReportData
        {
            type = ReportData.User,
            sourceId = accused,
            accusedId = accused,
            lastPanel = ScreenName.UserPrivacySettingPanel,
        });

        Play("wait UserChooseReportPanel\npicture report-reasons\ntap ButtonPanel/Button[2]\nwait UserReportPanel");
        Play("picture report-form\ntap sendOpinionButton");
        Reach(ScreenName.UserPrivacySettingPanel);
        Assert.Equal("MainPanel UserPrivacySettingPanel", Stack);
    }

    [Fact]
    public void A_new_introduction_is_seen_everywhere()
    {
        Play("tap editButton\nwait UserEditPanel\nwait 0.5\npicture edit\ntap introduceButton");
        Reach(ScreenName.UserEditIntroducePanel);
        // Nothing has been typed yet, so there is nothing to save.
        Assert.False(((UserEditIntroducePanel)Panels.currentPanel!).saveButton.Interactable);

        Play("tap introduce\ntype Here for the sea.\npicture edit-introduction\ntap saveButton");
        Reach(ScreenName.UserEditPanel);
        Play("wait text \"Here for the sea.\"");
        var me = DataManager.Instance.userInfo!;
        // The crossed tuples make a chain: the typed text equals me.intro, and me.intro equals the
        // copy in UserDataManager. One assert thus covers both places that hold the introduction.
        Assert.Equal(("Here for the sea.", me.intro), (me.intro, UserDataManager.Instance.GetData(me.id)!.intro));
    }

    [Fact]
    public void Words_that_are_not_sent_are_asked_about_before_they_are_lost()
    {
        Play("tap editButton\nwait UserEditPanel\nwait 0.5\ntap introduceButton");
        Reach(ScreenName.UserEditIntroducePanel);
        Play("tap introduce\ntype Here for the sea.");
        // Closing the window and the exit button must ask the same question. button1 stays on the
        // page and keeps the text unsent, so the second round has something to ask about again.
        // Quitting must be false, or the close request would still end the app.
        foreach (var leave in new[] { Loop.Close, () => Play("tap UserEditIntroducePanel/exitButton") })
        {
            leave();
            Play("wait 0.5\npicture edit-unsent\ntap PopupDialog2Buttons/button1\nwait gone PopupDialog2Buttons");
            Reach(ScreenName.UserEditIntroducePanel);
            Assert.False(Loop.Quitting);
        }

        // button2 gives the text up and leaves, and the account's introduction is as before.
        Play("tap UserEditIntroducePanel/exitButton\ntap PopupDialog2Buttons/button2");
        Reach(ScreenName.UserEditPanel);
        Assert.Equal("", DataManager.Instance.userInfo!.intro);
    }

    [Fact]
    public void Signing_out_leads_to_the_first_screen_and_leaves_nothing()
    {
        // Signing out may have to wait for something else, so the script starts only when it is
        // free to go.
        Until(() => !SignOut.MustWait);
        // The first answer declines and must leave the player signed in, as the next step needs
        // quitButton again.
        Play("tap settingButton\ntap quitButton\ntap PopupDialog2Buttons/button1\nwait gone PopupDialog2Buttons");
        Play("tap quitButton\npicture sign-out\ntap PopupDialog2Buttons/button2");
        Reach(ScreenName.LoginStartPanel);
        Assert.Equal((null, ""), (DataManager.Instance.userInfo, Prefs.Text(LocalDataStore.UserTokenKey)));
        // The back key must not lead from the first screen into the pages of the account that has
        // left.
        Play("key back\nwait 0.5\npicture signed-out");
        Reach(ScreenName.LoginStartPanel);

        var avatar = Path.Combine(Repository.Root, "content/avatar/outfits/cf_toon_default_character_config.json");
        // Ada gets an outfit along with her account, and her sign-in by phone then ends on
        // MainPanel.
        Server.Switches.SignIn("13900000002", "Ada", File.ReadAllText(avatar));
        Play("tap Agreement/toggle\ntap m_PhoneButton\nwait LoginPhonePanel");
        Play("type 13900000002\nkey enter\nwait timeText\ncode");
        Reach(ScreenName.MainPanel);
        Play("tap tabbedNavigator/information\nwait text Ada\npicture signed-in-again");
        // A MainPanel left over from the first account would make this two.
        Assert.Single(Panels.Panels.OfType<MainPanel>());
    }

    [Fact]
    public void An_account_is_closed_after_two_questions()
    {
        Until(() => !SignOut.MustWait);
        // The answer to one submission gets lost. The script confirms only once, so getting past
        // the loss is up to the app.
        Server.Switches.Add(new("/user/deactivate/submit", Outcome.Lose) { Times = 1 });
        Play("""
            tap editButton
            tap logout
            wait UserApplyDeactivatePanel
            picture close-1
            tap messageInput
            type Moving to the mountains
            tap nextButton
            wait UserDeactivatePanel
            tap toggleButton
            tap PopupDialog2Buttons/button1
            wait gone PopupDialog2Buttons
            tap toggleButton
            tap PopupDialog2Buttons/button2
            wait submitButton
            picture close-2
            tap submitButton
            tap PopupDialog2Buttons/button2
            wait text "Your account sleeps now. Sign in within 15 days to wake it"
            """);
        Reach(ScreenName.LoginStartPanel);
        Assert.Null(DataManager.Instance.userInfo);
    }

    /// <summary>
    /// The names of the open panels, in the order of the stack with MainPanel first, without the
    /// "(Clone)" that Unity adds to instantiated objects.
    /// </summary>
    static string Stack => string.Join(' ', Panels.Panels.Select(panel => panel.Name.Replace("(Clone)", "")));
}
