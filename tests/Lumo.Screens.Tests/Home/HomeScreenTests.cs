/*
 * Checks the main panel around the feed: its tabs and their bar, the stage behind the home tab,
 * the back key, the report on the device and the pop-ups shown at the start. The constructor signs
 * in and puts in analytics that write to the log, so that page events can be read from there. Open
 * starts the app and waits for its two opening requests. Rules for the pop-ups must be added
 * before Open, because they are loaded during the start.
 */
using Lumo.App.Data;
using Lumo.App;
using Lumo.App.Panel;
using Lumo.NativeServices;
using Lumo.Server;
using Orvin.Framework.Localization;

namespace Lumo.Client.Tests;

public class HomeScreenTests : AppTest
{
    const string Popups = "/popup/list";

    public HomeScreenTests()
    {
        HaveSignedIn();
        // Must be set before the app starts. The page events that the tests read from the log are
        // written by this provider.
        NativeProviders.Kinds = [typeof(LoggingAnalytics)];
        Settings.Set("region", "oversea");
    }

    /// <summary>
    /// The main panel is the lowest of the stack, so this finds it also while others lie above.
    /// </summary>
    static MainPanel Home => (MainPanel)Panels.Panels[0];

    /// <summary>
    /// Searched for at each use. It is null while no pop-up is there, which one test relies on
    /// despite the exclamation mark.
    /// </summary>
    static MainPanelHomePagePopupPanel Pager => SceneObject.First<MainPanelHomePagePopupPanel>()!;

    [Fact]
    public void Each_tab_shows_alone_and_only_the_home_tab_shows_the_stage()
    {
        Open();
        (string Toggle, MainPanelBase Tab)[] tabs =
            [("square", Home.feedPanel), ("shop", Home.shopPanel), ("information", Home.myCenterPanel),
                ("home", Home.selfPanel)];
        foreach (var (toggle, tab) in tabs)
        {
            // The second tap meets the tab that is already showing, and must neither change what
            // is active nor log the page again.
            Play($"tap tabbedNavigator/{toggle}\ntap tabbedNavigator/{toggle}\nwait 0.3\npicture tab-{toggle}");
            Assert.Equal([tab], tabs.Select(other => other.Tab).Where(other => other.Object.Active));
            var stage = tab == Home.selfPanel;
            // The camera and the background go with the stage, while managedAnimation is the
            // opposite: true where the stage is not shown.
            Assert.Equal((stage, stage, !stage),
                (Root.mainCamera.Object.Active, Home.bottomBackground.Active, Home.managedAnimation));
            Assert.Equal(tab.GetPanelDisplayName(), Home.GetPanelDisplayName());
        }

        // One line for each page despite two taps, and none for home. The profile line comes first
        // although its tab is tapped third.
        Assert.Equal(
            [$"page_profile user_id={Me}", $"page_feed user_id={Me}", $"page_store user_id={Me}"],
            Logged.Where(line => line.StartsWith("page_")));
        Play("tap worldButton");
    }

    [Fact]
    public void The_feed_keeps_its_page_and_follows_the_language()
    {
        Open();
        Play("tap square\ntap NewestTab\ntap tabbedNavigator/home\ntap square\nwait PostCellView");
        // Newest was chosen before leaving for home, and must still be the page that is open on
        // return.
        Assert.Equal((false, true), (Home.feedPanel.Recommend.Active, Home.feedPanel.Newest.Active));
        Assert.Equal(Locale.GetText(LocaleKey.MainPanelFeedPanel_GetPanelDisplayName_displayName1),
            Home.GetPanelDisplayName());

        Play("tap shop");
        // The language changes while another tab is showing, so both the bar and the hidden feed
        // have to follow.
        LocalizationManager.Instance.SetLanguage(LanguageCode.Chinese);
        Play($"wait text \"{Locale.GetText("MainPanel/Template/feed")}\"");
        Play("tap square\nwait text 最新\npicture feed-chinese");
    }

    [Fact]
    public void Choosing_the_showing_tab_again_refreshes_it()
    {
        Open();
        Play("tap information");
        // Set by hand after the tab is open, so that nothing but the second tap can clear it.
        OwnPage.Stale = true;
        Play("tap information");
        Assert.False(OwnPage.Stale);
    }

    [Theory]
    [InlineData("home", false, "home")]
    [InlineData("shop", false, "shop")]
    [InlineData("shop", true, "home")]
    public void A_return_finds_the_tab_and_its_bar_as_they_were_unless_home_is_asked_for(string left, bool reset,
        string found)
    {
        Open();
        // The bar's place is noted before anything moves, for comparison after the return.
        var rest = Home.tabbedNavigator.AnchoredPosition;
        Play($"tap tabbedNavigator/{left}");
        Panels.PushPanel(ScreenName.SettingPanel);
        Reach(ScreenName.SettingPanel);
        // Called while the settings are on top. With reset the main panel goes to the home tab;
        // otherwise it keeps the tab that was left.
        Panels.RemovePanelsTo(ScreenName.MainPanel, reset);
        Play("tap buttonBack");
        Reach(ScreenName.MainPanel);
        // Lets the movement of the panels and the bar run out before their places are compared.
        Advance(0.6);

        var home = found == "home";
        Assert.Equal((home, !home, home),
            (Home.home.IsOn, Home.shopPanel.Object.Active, Root.mainCamera.Object.Active));
        Assert.Equal((true, rest, Vector2.Zero),
            (Home.tabbedNavigator.Object.Active, Home.tabbedNavigator.AnchoredPosition, Home.Rect.AnchoredPosition));
        // The shop is logged when it is opened and not again when it is returned to. Nor does the
        // return repeat the two opening requests.
        Assert.Equal(left == "shop" ? 1 : 0, Logged.Count(line => line.StartsWith("page_store")));
        Assert.Equal((1, 1), (Asked(Popups), Asked("/user/daily/upload")));
    }

    [Fact]
    public void The_back_key_closes_what_lies_above_then_hints_then_quits()
    {
        Open();
        Panels.PushPanel(ScreenName.SettingPanel);
        Reach(ScreenName.SettingPanel);
        Play("key back");
        Reach(ScreenName.MainPanel);
        Assert.False(Home.IsTiming);

        // The first press hints and starts a time, which has run out after 2.1 seconds. The second
        // therefore hints again and does not quit, while a third right after it does.
        Play("key back\nwait 2.1\nkey back");
        Assert.True(Home.IsTiming && !Loop.Quitting);
        Input.Press(Key.Escape);
        Frames(3);
        Assert.True(Loop.Quitting);
    }

    [Fact]
    public void The_device_is_reported()
    {
        Open();
        // Single throws unless there was exactly one such request.
        var report = Requests.Single(request => request.Path == "/user/daily/upload").Fields;
        Assert.Equal(("20000", "English", Device.Facts.Id),
            (report["channel"], report["language"], report["deviceId"]));
        Assert.Equal($"Desktop\n{Device.Facts.Model}", report["deviceInfo"]);
        // Hours lose their fraction towards zero: 5.5 gives 5 and -3.5 gives -3, not -4.
        Assert.Equal(["5,Here", "-3,Here"], ((double[])[5.5, -3.5]).Select(hours =>
            DeviceReport.Zone(TimeZoneInfo.CreateCustomTimeZone("x", TimeSpan.FromHours(hours), "Here", ""),
                DateTime.UtcNow)));
    }

    [Fact]
    public void Pop_ups_turn_one_page_at_a_time_and_close_from_the_last()
    {
        // The steps build on each other, each starting from the page the last one left. From page
        // 0 a drag of -150 falls back and one of -300 turns; drags beyond either end change
        // nothing.
        Announce("""{"id":1,"goToType":0,"gotoUrl":"see https://lumo.test/news"},{"id":2},{"id":3}""");
        (string Script, int Page)[] steps =
        [
            ("drag 540 1200 by 400 0", 0), ("drag 540 1200 by -150 0", 0), ("drag 540 1200 by -300 0", 1),
            ("drag 540 1200 by 300 0", 0), ("tap 0Cell\ntap nextStepButton", 1), ("tap nextStepButton", 2),
            ("drag 540 1200 by -400 0", 2)
        ];
        foreach (var (script, page) in steps)
        {
            Play(script);
            // Asks for the next page again while the tap's turn is still running. Still one page
            // is turned, as the expected numbers show.
            if (script.EndsWith("nextStepButton")) Pager.NextStep();
            Advance(0.6);
            List<Image> dots = [];
            Pager.dotGroup.AllInChildren(dots);
            // The dot of the showing page is the one with full alpha. The script is part of the
            // comparison so that a failure names its step.
            Assert.Equal((script, page), (script, dots.FindIndex(dot => dot.Color.A == 1)));
            // A page is 900 wide, so page 2 stands at 1800.
            Assert.Equal(page * 900, Pager.scroller.scroller.Position, tolerance: 1f);
            Assert.Equal((page == 2, page < 2), (Pager.exitButton.Object.Active, Pager.nextStepButton.Object.Active));
        }

        ExpectLogged("nothing opens https://lumo.test/news");
        Play("tap exitButton\nwait gone exitButton\ntap square");
    }

    [Fact]
    public void The_servers_own_pop_ups_show()
    {
        Server.Switches.Do("popups");
        Open();
        Play("wait nextStepButton");
        var page = SceneObject.First<HomePagePopupCell>()!.roleThumbnail;
        // The picture has to be loaded and fully faded in before it is taken.
        Until(() => page.Texture && page.Color.A == 1);
        // The first back key leads on to the exitButton and the second closes the pop-up. Neither
        // may reach the main panel, where it would start the hint about quitting.
        Play("picture popups\nkey back\nwait exitButton\nwait 0.5\nkey back\nwait gone exitButton");
        Assert.False(Home.IsTiming);
    }

    [Theory]
    [InlineData(Outcome.Empty)]
    [InlineData(Outcome.Body)]
    [InlineData(Outcome.Fail)]
    public void Without_pages_there_is_no_pop_up(Outcome outcome)
    {
        Server.Switches.Add(new Rule(Popups, outcome));
        Open();
        // Loads once more and waits for the end, so that the missing pop-up is not just one that
        // has yet to come.
        Finish(Home.LoadHomePagePopupData());
        Assert.Null(Pager);
    }

    /// <summary>
    /// Takes the pages as JSON objects separated by commas and puts them into the data array of a
    /// successful answer. The rule has to stand before Open, since the app asks during its start.
    /// </summary>
    void Announce(string pages)
    {
        Server.Switches.Add(new Rule(Popups, Outcome.Body, $$"""{"code":"0","data":[{{pages}}]}"""));
        Open();
        Play("wait nextStepButton");
    }

    void Open()
    {
        StartApp();
        Reach(ScreenName.MainPanel);
        // Exactly one request of each kind is expected. A second one coming early would keep this
        // from being met.
        Until(() => Asked(Popups) == 1 && Asked("/user/daily/upload") == 1);
    }

    public sealed class LoggingAnalytics : LumoAnalyticServiceProvider
    {
        public override Task<bool> Init() => Task.FromResult(true);

        /// <summary>
        /// Writes lines such as \"page_feed user_id=7\", the form that the tests compare. The value
        /// is worked out here, at the time of logging.
        /// </summary>
        public override void LogEvent(string eventId, string key, EventValueDelegate value) =>
            EngineLog.Info($"{eventId} {key}={value()}");
    }
}
