/*
 * Changes accounts within one running app and checks that nothing of the first is shown to the
 * next, and that what belongs to an account is there when it returns. HaveOther makes the second
 * account on the server, and SignOutAndIn goes the way of a player, through the settings and the
 * phone page. The managers are singletons that live on across the change, so the asserts ask them
 * again after each sign-in. One test changes accounts by the operator's dialog, another lets an
 * answer arrive after the sign-out.
 */
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Notice;
using Lumo.App.Search;
using Lumo.App.Topic;
using Lumo.App.User;
using Lumo.Desktop;
using Lumo.Server.Notices;
using Lumo.Server.World;
using Presence = Lumo.Server.People.OnlineStatus;

namespace Lumo.Client.Tests;

public class TwoAccountsTests : PeopleTest
{
    const string OtherPhone = "13900000002";

    static string Recent => string.Join(' ', LocalDataTools.Instance
        .ReadTopics(LocalDataTools.searchSaveLatestPath).Select(item => item.topicMsg));

    /// <summary>
    /// SignOutAndIn ends with the step "code", which needs the codes the server sends. Listening
    /// therefore starts before any test body runs.
    /// </summary>
    public TwoAccountsTests()
    {
        CodeVerb codes = new();
        Server.CodeSent += codes.Hear;
        codes.AddTo(Script);
    }

    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void The_next_account_sees_nothing_of_the_one_before(string language)
    {
        var post = Publish(Me, "Mine alone");
        // Three fans like the post, which is the star count of 3 awaited below.
        foreach (var fan in (long[])[Mika, Noa, Leo]) Tell(NoticeType.Like, fan, post);
        var other = HaveOther();
        // Sets the other account's mark to the newest official notice. Otherwise those notices
        // could count as unread, and the wait for the badge to vanish would prove nothing about
        // the likes.
        Server.Backend.Db.Write(sql => sql.Run("INSERT INTO notice_mark (account, kind, seen) SELECT ?1, 6, max(id) FROM official", other));

        Open(language);
        Until(() => NoticeManager.Instance.GetStarCount() == 3);
        Play("tap tabbedNavigator/square\ntap btn2Search\nwait TopicCell\ntap ipfSearch\ntype lighthouse\nkey enter");
        // Allows for a panel that is not there yet, and goes on only when it is active and has its
        // answers.
        Until(() => SceneObject.First<SearchOverPanel>().OrNull() is { Object.Active: true, IsWaiting: false });
        Play("key back\nwait TopicLocalItem\ntap btnExit");
        Reach(ScreenName.MainPanel);
        Play($"tap information\nwait PostCellView\nwait 1\npicture account-1-{language}");

        SignOutAndIn(OtherPhone);
        Play($"wait 1\npicture account-2-home-{language}\nwait gone noticeCountBG");
        Assert.Equal((0, "", ""), (NoticeManager.Instance.GetSumCount(), Recent, TempDataManager.Instance.GetTempStreamIdList()));
        Play($"tap information\nwait text Ada\nwait UserEmptyCell\nwait 1\npicture account-2-{language}");
        Play($"tap tabbedNavigator/square\ntap btn2Search\nwait TopicCell\nwait 1\npicture account-2-search-{language}\ntap btnExit");
        Reach(ScreenName.MainPanel);

        SignOutAndIn("13800000001");
        // The search was out of sight for Ada but not deleted, so it is back with its account.
        Assert.Equal("lighthouse", Recent);

        // Nobody has looked at the likes yet.
        Until(() => NoticeManager.Instance.GetStarCount() == 3);
        Play("wait noticeCountBG");
        Play($"tap information\nwait PostCellView\nwait 1\npicture account-1-again-{language}");
    }

    [Fact]
    public void Each_account_has_its_own_purse_and_belongings()
    {
        HaveOther();
        Open();
        // The item's id and its price in coins, both as the shop's data has them.
        const int hoodie = 6, price = 260;
        var coins = DataManager.Instance.GetUserCoinsCount();
        OpenTops();
        Play("tap text Female\ntap ShopItemCell[1]/leftCard\ntap buyButton\ntap SureButton\nwait isOwnButton\ntap exitButton");
        Play("wait gone ProductDetailsPanel\ntap ShopPanel/exitButton\nwait gone ShopPanel");
        Assert.Equal((coins - price, 1), (DataManager.Instance.GetUserCoinsCount(), OwnMark()));

        SignOutAndIn(OtherPhone);
        // Ada starts with as many coins as the first player had before buying, so the full sum
        // shows that the price was taken from one purse only.
        Assert.Equal((coins, 0), (DataManager.Instance.GetUserCoinsCount(), OwnMark()));
        OpenTops();
        // The first player chose Female in this panel, and that choice must not carry over.
        Assert.Equal(-1, SceneObject.First<ShopPanel>()!.currentGenderIndex);
        Play("tap ShopItemCell[1]/leftCard\nwait buyButton\ntap exitButton\nwait gone ProductDetailsPanel");
        Play("tap ShopPanel/exitButton\nwait gone ShopPanel");

        SignOutAndIn("13800000001");
        Assert.Equal(coins - price, DataManager.Instance.GetUserCoinsCount());
        OpenTops();
        Play("tap text Hoodie\nwait isOwnButton");

        // Looks the item up at each call, so the answer is that of the account now signed in.
        int OwnMark() => ShopDataManager.Instance.GetData(hoodie)!.IsOwn;

        void OpenTops() => Play("tap tabbedNavigator/shop\nwait ShopItemCell\ntap topWear\nwait ShopPanel\nwait ShopItemCell[2]");
    }

    [Fact]
    public void An_operator_becomes_somebody_else_and_brings_nothing_along()
    {
        Tell(NoticeType.Like, Mika, Publish(Me));
        var other = HaveOther();
        Server.Backend.Db.Write(sql => sql.Run("INSERT INTO notice_mark (account, kind, seen) SELECT ?1, 6, max(id) FROM official", other));
        // The role is set before the app opens. After the ten taps on the logo it is what brings
        // up changeButton.
        Insert("UPDATE account SET role = 1 WHERE id = ?1", Me);
        Open();
        Until(() => NoticeManager.Instance.GetStarCount() == 1 && !SignOut.MustWait);
        var connections = Server.Backend.Presence;
        Until(() => connections[Me] == Presence.Online);

        // Kept for the comparison after the change, when the drafts must lie in another place.
        var drafts = DraftDataManager.Instance.draftDataPath;

        Play("tap information\ntap settingButton\ntap aboutButton\nwait UserAboutCell");
        for (var i = 0; i < 10; i++) Play("tap logoButton");
        // The dialog is first closed with the back key, which must change nothing and let it open
        // again.
        Play("wait changeButton\nwait 0.5\ntap changeButton\nwait 0.5\nkey back\nwait gone AlertMessageBox");
        Play($"tap changeButton\ntap message\ntype {OtherPhone}\npicture operator\ntap trueButton");
        Reach(ScreenName.MainPanel);
        Play("wait 1\npicture operator-home");
        // The new account must be connected and the old one gone. Checking only the first would
        // miss a connection left open.
        Until(() => connections[other] == Presence.Online && connections[Me] == Presence.Offline);
        Assert.Equal((other, 0), (DataManager.Instance.userInfo!.id, NoticeManager.Instance.GetStarCount()));
        Assert.NotEqual(drafts, DraftDataManager.Instance.draftDataPath);
        Play("tap information\nwait text Ada\nwait UserEmptyCell");
    }

    [Fact]
    public void An_invitation_that_waits_is_there_again_for_who_signs_out_and_in()
    {
        var backend = Server.Backend;
        backend.Db.Write(sql => backend.Friendships.Begin(sql, Mika, Me));
        Open();
        // The invitation is sent once the server sees the player online, so that it arrives in the
        // running app.
        Until(() => backend.Presence[Me] == Presence.Online);
        backend.World.Post(() => backend.Area<Invitations>().Invite(Mika, Me, room: null, "shoot"));
        Play("wait acceptButton\npicture invited");

        SignOutAndIn("13800000001");
        Play("wait acceptButton\npicture invited-again\ntap refuseButton\nwait gone acceptButton");
        // After the refusal another sign-in must bring nothing back. The second of waiting gives a
        // late invitation time to show itself.
        SignOutAndIn("13800000001");
        Play("wait 1");
        Assert.Empty(UINotificationManager.Instance.Queue);
    }

    [Fact]
    public void An_answer_for_who_has_left_is_dropped()
    {
        Tell(NoticeType.Like, Mika, Publish(Me));
        Open();
        Until(() => NoticeManager.Instance.GetStarCount() == 1);
        Tell(NoticeType.Follow, Mika);
        // The tuple is built from left to right, so the answer is already held when the requests
        // so far are counted.
        var (late, asked) = (Server.Switches.Add(new("/notice/count", Lumo.Server.Outcome.Hold)), Asked("/notice/count"));
        // Started but not finished here. The request must have reached the server before the
        // sign-out, and its answer may come only afterwards. Letting it go before Logout would
        // test an ordinary refresh.
        var counting = NoticeManager.Instance.RefreshNoticeCount();
        Until(() => Asked("/notice/count") > asked);
        Finish(DataManager.Instance.Logout());
        late.Dispose();
        Finish(counting);
        Assert.Equal((0, 0), (NoticeManager.Instance.GetStarCount(), NoticeManager.Instance.GetFollowCount()));
        // The late answer must not be written to the cache either, where a later start could find
        // it.
        Assert.False(File.Exists(Path.Combine(Folders.Data, "cache", "notice.txt")));
    }

    long HaveOther()
    {
        var avatar = Path.Combine(Repository.Root, "content/avatar/outfits/cf_toon_default_character_config.json");
        return Server.Switches.SignIn(OtherPhone, "Ada", File.ReadAllText(avatar)).Id;
    }

    /// <summary>
    /// Expects a page with the information tab in reach and ends on MainPanel. The agreement has to
    /// be ticked again at each sign-in, before the phone button is tapped.
    /// </summary>
    void SignOutAndIn(string phone)
    {
        Until(() => !SignOut.MustWait);
        Play("tap information\ntap settingButton\ntap quitButton\ntap PopupDialog2Buttons/button2");
        Reach(ScreenName.LoginStartPanel);
        Play("tap Agreement/toggle\ntap m_PhoneButton\nwait LoginPhonePanel");
        Play($"type {phone}\nkey enter\nwait timeText\ncode");
        Reach(ScreenName.MainPanel);
    }
}
