/*
 * Plays friendships through the screens and compares what the server stores with what the client
 * shows. Some changes are made by tapping, others are written straight into the server's database,
 * as if another person had made them, and the client learns of those by reloading or by a pushed
 * message. The client's view is read from UserDataManager, whose entry for a person is shared by
 * the panels that show that person. The long-list tests change the stored rows while pages are
 * still being loaded and then count the distinct people.
 */
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.User;
using Lumo.Server;

namespace Lumo.Client.Tests;

public class FriendJourneyTests : PeopleTest
{
    /// <summary>
    /// Expects the person to be known to the client already; where that is not yet so, the tests
    /// call GetData themselves and allow for null.
    /// </summary>
    static UserDataSingleInstanced Person(long id) => UserDataManager.Instance.GetData(id)!;

    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void A_stranger_becomes_a_friend_and_no_longer_is_one(string language)
    {
        Open(language);
        Play("tap tabbedNavigator/square\nwait PostCellView\ntap PostCellView[1]/userButton");
        Reach(ScreenName.UserCenterPanel);
        // The same object is kept to the end of the test, so the later checks also prove that the
        // lists and pages update it and don't put another in its place.
        var other = ((UserCenterPanel)Panels.currentPanel!).page.Source.UserInfoData!;
        Play("tap addFriendButton");
        Until(() => other.friendApplyStatus == FriendApplyStatus.Requested);
        Picture($"friend-requested-{language}");

        // Written to the database without telling the client, so the new friend can only show up
        // through the reload of the own page.
        Server.Backend.Db.Write(sql => Server.Backend.Friendships.Begin(sql, other.id, Me));
        Play("tap exitButton");
        Reach(ScreenName.MainPanel);
        Play($"tap information\nwait UserCenterTopCell\nwait 2\npicture friend-count-{language}");
        Until(() => Person(Me).friendsCount == 1);

        // A failed reload brings back nothing older.
        using (Server.Switches.Add(new("/user/", Outcome.Fail))) Play("tap information\nwait 1");
        Assert.Equal(1, Person(Me).friendsCount);
        Play($"tap UserCenterTopCell/friendButton\nwait FriendCell\nwait 1\npicture friends-{language}");
        // The first button of the question keeps the friend, as the next line checks; the second
        // one ends the friendship.
        Play("tap FriendCell/friendButton\ntap PopupDialog2Buttons/button1\nwait gone PopupDialog2Buttons");
        Assert.Equal(FriendApplyStatus.Friends, other.friendApplyStatus);
        Play($"tap FriendCell/friendButton\ntap PopupDialog2Buttons/button2\nwait emptyInfo\npicture friends-none-{language}");
        Assert.Equal((FriendApplyStatus.None, 0), (other.friendApplyStatus, Person(Me).friendsCount));
    }

    [Fact]
    public void Nobody_is_missing_from_a_long_list_out_of_which_somebody_goes()
    {
        // A friendship is stored once, with the smaller id in low. Accounts with an id below the
        // own one therefore go into low and the own id into high.
        Insert("INSERT INTO friendship (low, high, at) SELECT id, ?1, 0 FROM account WHERE id < ?1", Me);
        var friends = Stored("SELECT count(*) FROM friendship WHERE high = ?1", Me);
        // The number depends on the accounts in the demo data, so it is checked here, before the
        // test relies on the list being long.
        Assert.InRange(friends, 23, 39);
        Open();
        Play("tap information\ntap UserCenterTopCell/friendButton\nwait FriendCell[3]");

        // One friendship ends in the list, whose rows move up then, another on the friend's page.
        var list = Panels.currentPanel!.InChildren<UIScrollView>()!;
        // Taken before the friendship ends, so that the next tap waits until the row is really
        // gone and the others have moved up.
        var listed = list.dataList.Count;
        Play("tap FriendCell[1]/friendButton\ntap PopupDialog2Buttons/button2\nwait gone PopupDialog2Buttons");
        Until(() => list.dataList.Count < listed);
        Play("tap FriendCell[2]/profileButton\ntap titleOtherButton\ntap PopupActionSheet/buttons2");
        Play("tap PopupDialog2Buttons/button2\nwait UserBlockedCell\nwait 1\npicture friend-blocked\ntap UserCenterPanel/exitButton");
        Reach(ScreenName.FriendPanel);
        Until(() =>
        {
            // The end moves away as pages arrive, so the position is set again at each check.
            list.scroller.Position = float.MaxValue;
            return list.dataList.Count == friends - 2;
        });
        // The number of rows alone could hide a gap, as one person listed twice would make up for
        // one left out. With 30 friends at first, 28 different people have to remain.
        Assert.Equal(friends - 2, list.dataList.Select(entry => ((FansFeedData)entry.data!).user).Distinct().Count());
    }

    [Fact]
    public void Nobody_is_missing_from_a_long_list_into_which_somebody_comes()
    {
        // Thirty more accounts, with numbers ending in 100 to 129, lengthen the list.
        for (var number = 100; number < 130; number++) Server.Switches.SignIn($"{13900000000 + number}", $"Friend {number}");
        // Mika is left out here because she joins later. min and max put the smaller id first for
        // people on either side of the own id.
        Insert("INSERT INTO friendship (low, high, at) SELECT min(id, ?1), max(id, ?1), 0 FROM account WHERE id NOT IN (?1, ?2)", Me, Mika);
        var friends = Stored("SELECT count(*) FROM friendship WHERE ?1 IN (low, high)", Me);
        Assert.InRange(friends, 45, 79);
        Open();
        Play("tap information\ntap UserCenterTopCell/friendButton\nwait FriendCell[3]");
        // Comes after the first rows have been loaded, so the stored order changes between two
        // pages.
        Insert("INSERT INTO friendship (low, high, at, level) VALUES (?2, ?1, 0, 9)", Me, Mika);
        var list = Panels.currentPanel!.InChildren<UIScrollView>()!;
        Until(() =>
        {
            list.scroller.Position = float.MaxValue;
            return list.loadedAll;
        });
        // The count was taken before Mika joined. People who are delivered twice because the rows
        // shifted count once here, so a lower number means that somebody was skipped.
        Assert.Equal(friends, list.dataList.Select(entry => ((FansFeedData)entry.data!).user).Distinct().Count());
    }

    [Fact]
    public void The_own_followers_are_counted_anew_and_called_so_also_after_a_visit()
    {
        Open();
        Play("tap information\nwait UserCenterTopCell\nwait 1");
        // The follower is added after the own page has loaded, so the count of 1 below can't come
        // from that first load.
        Insert("INSERT INTO follow (account, target, at) VALUES (?1, ?2, 0)", Mika, Me);
        Play("tap followerButton\nwait text \"My followers\"\ntap FollowCell/profileButton");
        Reach(ScreenName.UserCenterPanel);
        Play("tap UserCenterPanel/exitButton\nwait text \"My followers\"");
        Assert.Equal(1, Person(Me).followerCount);
    }

    [Fact]
    public void A_double_click_asks_nothing()
    {
        Open();
        UserCenterPanel.Open(Mika);
        Reach(ScreenName.UserCenterPanel);
        // The second click falls on a button that may already stand for a sent request, where a
        // tap opens a question, as the last line shows. So close after the first it must not.
        Play("wait UserCenterPanel/PostCellView\ndouble addFriendButton 0.05\nwait 0.5");
        Assert.Null(SceneObject.First<PopupDialog2Buttons>().OrNull());
        Assert.Equal(FriendApplyStatus.Requested, Person(Mika).friendApplyStatus);
        Play("wait 1\npicture friend-asked\ntap addFriendButton\nwait PopupDialog2Buttons");
    }

    [Fact]
    public void Who_asks_somebody_who_has_asked_already_has_a_friend()
    {
        // Leo's request is already stored, so asking him from his page begins the friendship at
        // once instead of sending a request back.
        Insert("INSERT INTO friend_request (account, target, at) VALUES (?1, ?2, 0)", Leo, Me);
        Open();
        Play("tap noticeButton\ntap addFriendButton\nwait acceptButton\ntap NoticeFriendRequestCell/profileButton");
        Reach(ScreenName.UserCenterPanel);
        Play("wait 1\npicture friend-stranger\ntap UserCenterPanel/addFriendButton\nwait text \"You're friends now\"");
        // Back on the notices, the row has to follow what happened on the other page and no longer
        // offer to accept.
        Play("wait 0.5\npicture friend-now\ntap UserCenterPanel/exitButton\nwait text Accepted\nwait gone acceptButton");
    }

    [Fact]
    public void Two_who_ask_each_other_at_the_same_moment_stay_friends_when_the_answer_comes()
    {
        Open();
        // Started but not yet finished: the update to Friends below arrives before the answer, and
        // the answer must not set the status back.
        var asking = Friendships.Ask(Leo);
        UserDataManager.Instance.UpdateData(new() { id = Leo, friendApplyStatus = FriendApplyStatus.Friends });
        Finish(asking);
        Assert.Equal(FriendApplyStatus.Friends, Person(Leo).friendApplyStatus);
    }

    /// <summary>By what others do, while this program looks at something else.</summary>
    [Fact]
    public void A_friendship_that_others_begin_and_end_shows_at_once()
    {
        Open();
        // The messages below are pushed over this connection, so it has to stand before they are
        // sent.
        Until(() => LumoNetworkManager.Instance.isLogin);
        var (server, before) = (Server.Backend, Person(Me).friendsCount);

        // The database is changed first and the message sent after it, so a client that asks the
        // server on hearing it finds the new state.
        server.Db.Write(sql => server.Friendships.Begin(sql, Mika, Me));
        server.Friendships.TellBegan(Mika, Me);
        // Mika may still be unknown to the client here, so null counts as not yet.
        Until(() => UserDataManager.Instance.GetData(Mika)?.friendApplyStatus == FriendApplyStatus.Friends);
        Assert.Equal((1, before + 1), (Person(Mika).friendshipLevel, Person(Me).friendsCount));

        server.Db.Write(sql => Lumo.Server.People.Friendships.End(sql, Mika, Me));
        server.Friendships.TellEnded(Mika, Me);
        Until(() => Person(Mika).friendApplyStatus == FriendApplyStatus.None);
        // The level falls back to 0 and the own count to where it began.
        Assert.Equal((0, before), (Person(Mika).friendshipLevel, Person(Me).friendsCount));
    }

    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void Finding_a_friend_by_number(string language)
    {
        // Read from the database, because the search goes by the uid column and not by the
        // account's id.
        var number = Server.Backend.Db.Read(sql => sql.Rows("SELECT uid FROM account WHERE id = ?1", row => row.GetString(0), Leo))[0];
        Open(language);
        // Three searches follow one another: with nothing typed, which brings a toast, with a
        // number nobody has, and with Leo's. The field still holds the second number, so ctrl+a
        // selects it for the third to replace.
        Play($"""
            tap searchAddFriendButton
            wait myUID
            wait 1
            picture find-{language}
            tap btnSearch
            wait toast
            wait 0.2
            picture find-nothing-typed-{language}
            type 99999999
            key enter
            wait searchOverPanel/emptyInfo
            wait 0.5
            picture find-nobody-{language}
            tap btnContinueInput
            key ctrl+a
            type {number}
            key enter
            wait SearchUserCell
            wait 1
            picture find-found-{language}
            tap SearchUserCell/friendButton
            """);
        Until(() => Person(Leo).friendApplyStatus == FriendApplyStatus.Requested);
        Play("tap SearchUserCell/profileButton");
        Reach(ScreenName.UserCenterPanel);
        Play($"wait 1\npicture find-profile-{language}\ntap exitButton");
        Reach(ScreenName.AddFriendSearchPanel);
        // The result is still there after the visit to the profile. The first back closes only the
        // results, and the second leaves the panel.
        Play("wait SearchUserCell\nkey back\nwait gone searchOverPanel\nkey back");
        Reach(ScreenName.MainPanel);
    }
}
