/*
 * Checks the page of another person: friendship, following, blocking, and what shows when loading
 * fails. OpenAuthor gets there from the first recommended post and stores the id in _author, which
 * Author depends on, so it has to run before Author is read. Taps change things from the page,
 * direct writes to the server's database stand for what others do, and results are read from the
 * client's user data, the page and the tables.
 */
using Lumo.App.Data;
using Lumo.App.User;
using Lumo.Server;

namespace Lumo.Client.Tests;

public class ProfileTests : FeedTest
{
    long _author;

    /// <summary>
    /// Looked up at each reading, so that the conditions given to Until see changes that arrive
    /// while they wait.
    /// </summary>
    UserDataSingleInstanced Author => UserDataManager.Instance.GetData(_author)!;

    static UIScrollView List => Panels.currentPanel!.InChildren<UIScrollView>()!;

    void OpenAuthor(string language = "en")
    {
        OpenFeed(language);
        // This is the post whose userButton is tapped next, so the stored id and the page opened
        // belong to the same person.
        _author = PostDataManager.Instance.GetData(PostsIn(Feed.recommendScroller)[0])!.user.id;
        Play("tap PostCellView[1]/userButton");
        Reach(ScreenName.UserCenterPanel);
        Play("wait UserCenterPanel/PostCellView");
    }

    [Theory]
    [InlineData("en", "Requested", "Friends")]
    [InlineData("zh", "已申请", "好友")]
    public void A_stranger_becomes_a_friend_and_no_longer_is_one(string language, string requested, string friends)
    {
        OpenAuthor(language);
        Play($"picture profile-{language}\ntap addFriendButton\nwait text \"{requested}\"\nwait 0.3");

        // A request can be taken back, but not by accident.
        Play("tap addFriendButton\ntap PopupDialog2Buttons/button1\nwait gone PopupDialog2Buttons");
        Assert.Equal(FriendApplyStatus.Requested, Author.friendApplyStatus);
        // The first dialog was declined and the request still stands, so the same button has to
        // ask again; button2 then takes it back.
        Play("tap addFriendButton\ntap PopupDialog2Buttons/button2");
        Until(() => Author.friendApplyStatus == FriendApplyStatus.None);

        Play($"tap addFriendButton\nwait text \"{requested}\"\nwait 0.3");
        // Stands for the other person accepting. The friendship is written before it is told, so
        // that whoever reacts to the news finds it in the database.
        Server.Backend.Db.Write(sql => Server.Backend.Friendships.Begin(sql, _author, Me));
        Server.Backend.Friendships.TellBegan(_author, Me);
        Play($"drag 540 1300 by 0 -700\nwait text \"{friends}\"");
        Assert.Equal(1, Author.friendshipLevel);
        Play($"""
            picture profile-friends-{language}
            tap exitButton
            tap tabbedNavigator/information
            tap friendButton
            wait FriendCell
            picture friends-{language}
            tap FriendCell/friendButton
            tap PopupDialog2Buttons/button2
            wait emptyInfo
            """);
        Assert.Equal((0, 0), (Author.friendshipLevel, Stored("SELECT count(*) FROM friendship WHERE high = ?1", Me)));
    }

    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void Who_is_blocked_is_gone_until_the_block_ends(string language)
    {
        OpenAuthor(language);
        // Following comes first to give the block something to end: afterwards both the client's
        // flag and the server's table must be at zero.
        Play("tap followButton");
        Until(() => Author.isFollowing == 1);
        Play($"""
            tap titleOtherButton
            picture profile-more-{language}
            tap PopupActionSheet/buttons2
            picture profile-block-{language}
            tap PopupDialog2Buttons/button2
            wait UserBlockedCell
            picture profile-blocked-{language}
            """);
        Assert.Equal((0, 0), (Author.isFollowing, Stored("SELECT count(*) FROM follow WHERE account = ?1", Me)));
        Play("tap exitButton");
        Reach(ScreenName.MainPanel);
        // Without this, an empty feed would pass the next check too.
        Assert.NotEmpty(PostsIn(Feed.recommendScroller));
        Assert.DoesNotContain(PostsIn(Feed.recommendScroller), post => PostDataManager.Instance.GetData(post)!.user == Author);

        // The feed has no post of this person left to tap, so the page is opened by id.
        UserCenterPanel.Open(_author);
        Reach(ScreenName.UserCenterPanel);
        // The menu entry that blocked before now ends the block, and no dialog has to be answered.
        Play("wait UserBlockedCell\ntap titleOtherButton\ntap PopupActionSheet/buttons2\nwait UserCenterPanel/PostCellView");
        Assert.Equal(0, Author.userBlockStatus);
    }

    [Theory]
    [InlineData(false, "Block")]
    [InlineData(true, "Unblock")]
    public void Who_was_blocked_meanwhile_is_offered_nothing_more(bool byMe, string offer)
    {
        OpenAuthor();
        // The first of the pair is the one who blocks. If that is the author, the menu still
        // offers "Block", since the user has blocked nobody; if it is the user, it offers
        // "Unblock".
        var (from, to) = byMe ? (Me, _author) : (_author, Me);
        // Written while the page is open, which therefore still has its follow button. The tap on
        // it is what brings the block to light.
        Server.Backend.Db.Write(sql => sql.Run("INSERT INTO block (account, target, at) VALUES (?1, ?2, 0)", from, to));
        Play($"""
            tap followButton
            wait toast
            wait UserBlockedCell
            picture profile-blocked-{offer}
            wait gone addFriendButton
            tap titleOtherButton
            wait text "{offer}"
            """);
    }

    [Fact]
    public void A_page_whose_account_has_gone_closes_itself()
    {
        OpenFeed();
        UserCenterPanel.Open(987654321);
        Play("wait toast\npicture profile-gone");
        Reach(ScreenName.MainPanel);
    }

    [Fact]
    public void Who_somebody_is_shows_also_when_their_posts_cannot_be_loaded()
    {
        OpenFeed();
        // Only the posts fail, so the cell about the person has to appear together with the error.
        // The failure ends with this block, and the retry below can succeed.
        using (Server.Switches.Add(new("/stream/user/list", Outcome.Fail)))
        {
            Play("tap PostCellView[1]/userButton\nwait UserCenterPanel/UserCenterTopCell\nwait errorInfoText\nwait 1");
            Picture("profile-offline");
        }

        Play("tap UserCenterPanel/retryButton\nwait UserCenterPanel/PostCellView");
    }
}
