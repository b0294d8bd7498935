/*
 * Follows the program from its launch to the first usable screen, for new, agreed and signed-in
 * users, and through failing servers, unfit devices and damaged files. A test first arranges
 * stored preferences, settings, device facts or server rules, and only then calls StartApp, since
 * the start-up reads them as it runs. The outcome is read from the panel reached, the dialogs
 * shown, the requests the test server received, the log and the preferences left behind. Rules on
 * the server make chosen paths fail, hang or recover after a set number of requests.
 */
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.Character;
using Lumo.Server;
using Orvin.Framework.Localization;

namespace Lumo.Client.Tests;

public class StartUpTests : AppTest
{
    const string SignIn = ScreenName.LoginStartPanel, Agreement = "/login/agreement", Latest = "/version/app/latest";

    /// <summary>
    /// Region and mode together pick the host of the very first request: mainland with Test gives
    /// cn-test, while Release goes without a suffix. The region also decides the language and
    /// whether an agreement is asked for, and the mode whether the developer canvas shows.
    /// </summary>
    [Theory]
    [InlineData("mainland", "Development", "cn-dev.entry.lumo.test")]
    [InlineData("mainland", "Test", "cn-test.entry.lumo.test")]
    [InlineData("mainland", "Release", "cn.entry.lumo.test")]
    [InlineData("oversea", "Development", "sea-dev.entry.lumo.test")]
    [InlineData("oversea", "Test", "sea-test.entry.lumo.test")]
    [InlineData("oversea", "Release", "sea.entry.lumo.test")]
    public void A_first_run_leads_from_the_splash_to_signing_in(string region, string mode, string entrance)
    {
        var mainland = region == "mainland";
        Settings.Set("region", region);
        Settings.Set("mode", mode);
        StartApp();
        Frames(2);
        Assert.True(Root.loadingPanel!.Object.Active);
        if (mainland)
        {
            Assert.Contains("这里的一切", Dialog<UserLoginAgreementDialog>().contentText.Text);
            // Showing the dialog must not store the consent; only the tap below does.
            Assert.False(Prefs.Has("UserAgreement"));
            Play("picture agreement\ntap AgreementButton");
        }

        Reach(SignIn);
        Advance(1.5);
        Picture($"start-{region}");
        // These have to be the first four requests in just this order, so the agreement request of
        // the mainland can't come before them.
        string[] asked = ["/server-info", Latest, "/meta/server/timestamp", "/meta/info"];
        Assert.Equal(asked, Requests.Take(4).Select(request => request.Path));
        Assert.Equal(entrance, Requests.First().Host);
        // On the mainland the agreement is fetched once and the consent stored; overseas neither
        // happens.
        Assert.Equal((mainland ? 1 : 0, mainland), (Asked(Agreement), Prefs.Has("UserAgreement")));
        Assert.Equal(mainland ? LanguageCode.Chinese : LanguageCode.English, Locale.Language);
        Assert.Equal(mode != "Release", Root.DevCanvas!.Active);
        Assert.Equal(mode != "Release", Logged.Contains($"Current Mode:{mode}"));
        Assert.False(Root.loadingPanel.Object.Active || Root.mainCamera.Object.Active);
        Assert.Equal(mainland, ((LoginStartPanel)Panels.currentPanel!).Agreement.Object.Active);
    }

    /// <summary>
    /// The stored state steers the start to the panel whose layout is broken: a sign-in leads to
    /// the main panel, and without one the start takes the way to signing in.
    /// </summary>
    [Theory]
    [InlineData(ScreenName.LoginLodingPanel)]
    [InlineData(SignIn)]
    [InlineData(ScreenName.MainPanel)]
    public void A_broken_first_screen_ends_the_run_with_its_name(string panel)
    {
        AllowLogged(panel);
        // The changed content is set before Restart, and the stored state is written after it but
        // before StartApp.
        Options.Content = ContentWith($"resources/UIPanels/{panel}.xml", "<Broken");
        Restart();
        HaveAgreed();
        if (panel == ScreenName.MainPanel) HaveSignedIn();
        StartApp();
        Until(() => Loop.Quitting);
        // Running the loop after it has begun to quit throws the failure that ended it, and its
        // message has to name the panel.
        Assert.Contains(panel, Assert.Throws<StartFailure>(() => Loop.Run()).Message);
    }

    [Fact]
    public void Every_failed_request_is_told_and_made_again()
    {
        AllowLogged("Server Address is not retrived.");
        AllowLogged("500");
        foreach (var path in (string[])["/server-info", Latest, "/meta/server/timestamp", "/meta/info"])
        {
            // With Times = 1 a path fails on its first request and answers the second, so four
            // paths give four boxes, each followed by a successful repeat.
            Server.Switches.Add(new Rule(path, Outcome.Fail) { Times = 1 });
        }

        HaveAgreed();
        StartApp();
        Dialog<PopupDialogMessageBox>();
        Picture("no-network");
        Confirm(Locale.GetText(LocaleKey.ServerAddress_GetServerAddress_NetworkError));
        Confirm(Locale.GetText(LocaleKey.AppVersionInfo_Init_NetworkError));
        // The last two boxes are confirmed with whatever text they show; only the first two have
        // their wording checked.
        for (var i = 0; i < 2; i++) Confirm(Dialog<PopupDialogMessageBox>().contentText.Text);
        Reach(SignIn);
        Assert.Equal(0, Asked(Agreement));
    }

    [Fact]
    public void The_agreement_is_asked_for_with_pauses_and_its_third_failure_is_told()
    {
        Server.Switches.Add(new Rule(Agreement, Outcome.Fail) { Times = 3 });
        StartApp();
        Until(() => Asked(Agreement) == 1);
        var first = Clock.Real;
        Dialog<PopupDialogMessageBox>();
        // The box may come only after the third failure, and at least two seconds after the first
        // request, which leaves room for the pauses between the tries.
        Assert.Equal((3, true), (Asked(Agreement), Clock.Real - first >= 2));

        // The rule is used up after three failures, so the request made on confirming succeeds and
        // the agreement appears.
        Confirm(LumoNetError.ConnectionUnstable);
        Dialog<UserLoginAgreementDialog>();
        Play("tap DisAgreementButton");
        // Declining neither ends the program nor stores a consent.
        Assert.False(Loop.Quitting || Prefs.Has("UserAgreement"));
    }

    [Fact]
    public void Two_back_presses_leave_a_splash_that_waits()
    {
        // Holding the first request keeps the splash waiting for as long as the test needs it.
        Server.Switches.Add(new Rule("/server-info", Outcome.Hold));
        StartApp();
        Advance(0.6);
        Play("picture splash\nkey back");
        Assert.False(Loop.Quitting);
        Input.Press(Key.Escape);
        Frames(3);
        Assert.True(Loop.Quitting);
    }

    /// <summary>
    /// Each row takes away one thing: the graphics interface, the packed float format, or the block
    /// size 12. In the last row the block list ends in 10, 10 and so holds no 12.
    /// </summary>
    [Theory]
    [InlineData(GraphicsApi.None, true, 12)]
    [InlineData(GraphicsApi.OpenGles3, false, 12)]
    [InlineData(GraphicsApi.OpenGles3, true, 10)]
    public void A_device_that_lacks_a_feature_can_only_quit(GraphicsApi api, bool packedFloat, int largestBlock)
    {
        Options.Device =
            Device.Facts with { Api = api, PackedFloat = packedFloat, AstcBlocks = [4, 5, 6, 8, 10, largestBlock] };
        HaveAgreed();
        StartApp();
        var box = Dialog<PopupDialogMessageBox>();
        Assert.Equal(Locale.GetText(LocaleKey.App_StartApp_ShowDialogMessageBox1), box.contentText.Text);
        box.button1.Clicked.Invoke();
        Until(() => Loop.Quitting);
        // The services must not have started: the device check comes before them, and quitting is
        // the only way on.
        Assert.DoesNotContain("[ServiceCommon] INIT!", Logged);
    }

    [Fact]
    public void A_stored_sign_in_leads_home_also_through_the_agreement()
    {
        var id = HaveSignedIn();
        // The consent is deleted after signing in, so the dialog has to appear although a sign-in
        // is stored, and that sign-in has to survive it.
        Prefs.Delete("UserAgreement");
        StartApp();
        Dialog<UserLoginAgreementDialog>();
        Play("tap AgreementButton");
        Reach(ScreenName.MainPanel);
        Assert.Equal(id, DataManager.Instance.userInfo!.id);
        Assert.Null(SceneObject.First<LoginLodingPanel>());
        Assert.NotNull(DraftDataManager.Instance.draftDataPath);
        Until(() => CharacterManager.Instance.GetController(id).OrNull()?.Object.Active == true);
        Picture("home");
    }

    [Fact]
    public void A_damaged_language_file_of_the_user_is_set_aside()
    {
        // The text breaks off inside an object and is not valid JSON. The program still has to
        // find its Chinese texts, and the file is renamed instead of being read again or lost.
        var file = Folder.Write("data/Configs/Localization/Chinese.bytes", "{\"TextDictionary\": {");
        HaveAgreed();
        StartApp();
        Reach(SignIn);
        Assert.Equal("好的", Locale.GetText(LocaleKey.UIErrorManager_CriticalError_ShowDialogMessageBox2));
        Assert.True(File.Exists(file + ".damaged"));
    }

    [Theory]
    [InlineData("no-name")]
    [InlineData("no-avatar")]
    [InlineData("other-device")]
    public void An_unfinished_or_ended_sign_in_is_forgotten(string fault)
    {
        // HaveSignedIn runs while the argument is being built, so the account exists before the
        // server is told to spoil it.
        Server.Switches.Do(fault, $"{HaveSignedIn()}");
        StartApp();
        Reach(SignIn);
        Advance(2);
        Assert.False(Prefs.Has(LocalDataStore.UserTokenKey) || Prefs.Has(LocalDataStore.UserIdKey));
        Assert.Null(DataManager.Instance.userInfo);
        // Only the sign-in panel may be left on the stack, with no home screen under it.
        Assert.Single(Panels.Panels);
    }

    [Fact]
    public void A_sign_in_that_ends_as_the_home_screen_opens_leaves_no_avatar()
    {
        HaveSignedIn();
        StartApp();
        // Waits for the panel object and not for the finished change of panels, so the user data
        // goes away while the home screen is still opening.
        Until(() => SceneObject.First<MainPanel>() != null);
        DataManager.Instance.ClearCurrentUserData();
        // Gives a load that is already under way the time to finish and wrongly leave an avatar
        // behind.
        Advance(2);
        Assert.Empty(CharacterManager.Instance.GetControllers());
    }

    [Fact]
    public void A_silent_server_does_not_sign_the_user_out()
    {
        HaveSignedIn();
        // The rule ends with this block, once the box is up. The token is checked before the box
        // is confirmed, and the repeat then meets a server that answers.
        using (Server.Switches.Add(new Rule("/user/*", Outcome.Fail)))
        {
            StartApp();
            Dialog<PopupDialogMessageBox>();
        }

        Assert.True(Prefs.Has(LocalDataStore.UserTokenKey));
        Confirm(LumoNetError.ConnectionUnstable);
        Reach(ScreenName.MainPanel);
    }

    [Fact]
    public void The_mainland_goes_on_only_with_the_terms_ticked()
    {
        HaveAgreed();
        StartApp();
        Reach(SignIn);
        Advance(1);
        // Without the tick the button only brings a toast, and the panel stays; the same button
        // leads on once the toggle is set.
        Play($"tap m_PhoneButton\nwait text \"{Locale.GetText(LocaleKey.LoginStartPanel_OnLoad_AddListener_Toast)}\"");
        Assert.Equal(SignIn, Panels.GetCurrentPanelName());
        Play("tap Agreement/toggle\ntap m_PhoneButton");
        Reach(ScreenName.LoginPhonePanel);
    }

    /// <summary>Links to the built content, but for one file.</summary>
    string ContentWith(string path, string text)
    {
        // Walks down the path one step at a time and links all neighbours of the step. For
        // resources/UIPanels/X.xml it links what lies beside resources, then beside UIPanels, then
        // beside X.xml, which stays the only real file. The changed file is written first because
        // the links need its folders to exist.
        var (built, own) = (Options.Content, Folder["changed"]);
        Folder.Write($"changed/{path}", text);
        foreach (var step in path.Split('/'))
        {
            foreach (var entry in new DirectoryInfo(built).GetFileSystemInfos().Where(entry => entry.Name != step))
                File.CreateSymbolicLink(Path.Combine(own, entry.Name), entry.FullName);
            (built, own) = (Path.Combine(built, step), Path.Combine(own, step));
        }

        return Folder["changed"];
    }
}
