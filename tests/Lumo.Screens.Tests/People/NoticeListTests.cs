/*
 * Follows notices from the server's database to the count on the home page, the overview and the
 * single lists. The tests write posts, comments, requests and notices, before the program starts
 * or while it runs, then open lists by taps and compare the rows and the counts of NoticeManager.
 * Reading a list clears its count, but a failed request must not. The official notices are there
 * from the start, so sums are given as OfficialNews plus what the test added.
 */
using Lumo.App.Data;
using Lumo.App.Notice;
using Lumo.Server;
using Lumo.Server.Notices;

namespace Lumo.Client.Tests;

public class NoticeListTests : PeopleTest
{
    /// <summary>What content/data/notices.json tells everybody.</summary>
    const int OfficialNews = 8;

    const string Remark = "I am. Save me the seat by the window, and bring a scarf: it was cold out there.";

    static NoticeManager Notices => NoticeManager.Instance;

    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void Reading_what_others_did(string language)
    {
        var post = Publish(Me, "The first boat of the day");
        var comment = Comment(post, Me, "Who else is up?");
        Tell(NoticeType.Follow, Mika);
        Tell(NoticeType.Like, Mika, post);
        Tell(NoticeType.Like, Leo, post, comment);
        Tell(NoticeType.Comment, Noa, post, Comment(post, Noa, Remark, comment));
        Tell(NoticeType.Mention, Ida, Publish(Ida, $"""<link="userId={Me}"><color=#FF4B31>@Mira </color></link>, look!"""));
        Insert("INSERT INTO friend_request (account, target, at) VALUES (?1, ?2, ?3)", Leo, Me, Server.Backend.Now);

        Open(language);
        // Six are the five notices told above, two of them likes, and the friend request, which
        // counts although it is inserted without Tell.
        Until(() => Notices.GetSumCount() == OfficialNews + 6);
        Play($"picture notices-home-{language}\ntap noticeButton\nwait officalCountImage\npicture notices-{language}");

        // Each list is read, and leaves its place in the overview without a number.
        Visit("like", "NoticeLikeCell[2]", "tap NoticeLikeCell[2]/postButton\nwait SinglePostDisplayPanel\ntap exitBtn");
        Visit("follow", "NoticeFollowCell", "tap followButton\nwait cancelButton\ntap addButton\nwait waitButton");
        Visit("comment", "NoticeCommentCell", $"""
            tap NoticeCommentCell
            wait CommentSubPanel
            wait 1
            picture notices-thread-{language}
            tap closeButton
            """);
        Visit("remind", "PostCellView", "wait postText");
        Visit("addFriend", "NoticeFriendRequestCell", "tap acceptButton\nwait UINotificationSingle");
        // The official list is visited last, so this shows that reading the other five has left
        // its number alone.
        Assert.Equal(OfficialNews, Notices.GetOfficalCount());
        Visit("offical", "NoticeOfficialCell", "wait titleText");
        Until(() => Notices.GetSumCount() == 0);
        Play("tap exitButton");
        Reach(ScreenName.MainPanel);
        Play($"wait gone noticeCountBG\ntap information\nwait UserCenterTopCell\nwait 1\npicture notices-friend-{language}");
        Until(() => UserDataManager.Instance.GetData(Me)!.friendsCount == 1);

        // Starts and must end on the overview. The entry is the common beginning of the names of
        // the button and its two images, so it has to be spelled as they are, "offical" included.
        void Visit(string entry, string row, string script)
        {
            Play($"tap {entry}Button\nwait {row}\nwait 1\npicture notices-{entry}-{language}\n{script}");
            // The script may just have closed another page. Read too early, the panel name below
            // could be that of the page on its way out.
            Until(() => !Panels.PanelChanging);
            Play($"picture notices-{entry}-done-{language}\ntap {Panels.GetCurrentPanelName()}/exitButton");
            Reach(ScreenName.NoticeMainPanel);
            Play($"wait {entry}NextImage\nwait gone {entry}CountImage");
        }
    }

    [Fact]
    public void The_own_page_counts_those_of_whom_the_notices_tell()
    {
        Open();
        // Loads the own page once while nobody follows, so that the 1 at the end can only come
        // from loading it again.
        Play("tap tabbedNavigator/information\nwait UserCenterTopCell\nwait 1\ntap tabbedNavigator/home\nwait 1");
        Assert.Equal(0, UserDataManager.Instance.GetData(Me)!.followerCount);
        Insert("INSERT INTO follow (account, target, at) VALUES (?1, ?2, 0)", Mika, Me);
        Tell(NoticeType.Follow, Mika);
        Play("tap noticeButton\nwait followCountImage\ntap exitButton\nwait gone NoticeMainPanel\ntap tabbedNavigator/information");
        Until(() => UserDataManager.Instance.GetData(Me)!.followerCount == 1);
    }

    [Fact]
    public void News_outlasts_a_restart_and_a_bad_connection()
    {
        var post = Publish(Me);
        Tell(NoticeType.Like, Mika, post);
        // Only one request for the count is hit, so a later one has to bring the like.
        Server.Switches.Add(new("/notice/count", Outcome.Lose) { Times = 1 });
        Open();
        Until(() => Notices.GetStarCount() == 1);
        Play("wait noticeCountBG");

        // The server tells of a like once.
        Restart();
        StartApp();
        Reach(ScreenName.MainPanel);
        // The like was counted before the restart, so the one beyond OfficialNews has to come from
        // what the program kept.
        Until(() => Notices.GetSumCount() == OfficialNews + 1);
        using (Server.Switches.Add(new("/notice/count", Outcome.Fail)))
        {
            Play("tap noticeButton\nwait likeCountImage");
        }

        // What could not be shown stays new.
        Server.Switches.Add(new("/notice/list", Outcome.Fail) { Times = 2 });
        // Of the two failures, this opening of the list uses up the first and the next opening the
        // second, so the retry after them succeeds.
        Play("tap likeButton\nwait internetErrorInfo\ntap NoticeLikePanel/exitButton");
        Reach(ScreenName.NoticeMainPanel);
        Play("wait likeCountImage\ntap likeButton\nwait internetErrorInfo\npicture notices-offline");
        Play("tap retryButton\nwait NoticeLikeCell");
        Assert.False(SceneObject.First<NoticeLikeCell>()!.isNewItem.Active);
        Play("tap exitButton");
        Reach(ScreenName.NoticeMainPanel);

        // Only what comes from now on is marked.
        Server.Switches.ClockOffset = TimeSpan.FromMinutes(1);
        // The server's clock has just been moved on by a minute, which makes this like clearly
        // later than the last reading of the list.
        Tell(NoticeType.Like, Noa, post);
        Play("tap likeButton\nwait NoticeLikeCell[2]\nwait 1\npicture notices-new");
        // The latest comes first: Noa's like is new, Mika's has been read.
        Assert.Equal([true, false], Rows<NoticeCellData>().Select(row => row.isNew));
    }

    [Fact]
    public void Who_is_called_away_from_a_list_has_read_it()
    {
        Tell(NoticeType.Mention, Ida, Publish(Ida));
        Open();
        Play("tap noticeButton\nwait remindCountImage\ntap remindButton\nwait PostCellView");
        // Nobody taps the exit button here; being asked whether the page may be left has to be
        // enough to mark the list as read.
        Assert.True(Finish(Panels.MayLeave()));
        Assert.Equal(0, Notices.GetAtCount());
    }

    [Fact]
    public void No_mention_is_missing_after_its_post_could_not_be_loaded()
    {
        const int mentions = 45;
        for (var i = 0; i < mentions; i++) Tell(NoticeType.Mention, Ida, Publish(Ida));
        Open();
        Play("tap noticeButton\ntap remindButton\nwait PostCellView");
        // Added only once the first posts are there, so that the failure strikes while more are
        // being loaded.
        Server.Switches.Add(new("/stream/list", Outcome.Fail) { Times = 1 });
        var list = Panels.currentPanel!.InChildren<UIScrollView>()!;
        // Loading is asked for again at each check, also after the failure, until the list says it
        // is complete. A page left out or added twice would then change the count.
        Until(() =>
        {
            list.LoadMoreData();
            return list.loadedAll;
        });
        Assert.Equal(mentions, list.dataList.Count);
    }

    [Fact]
    public void What_has_gone_meanwhile_says_so()
    {
        var post = Publish(Me);
        var (gone, there) = (Comment(post, Mika, "Gone"), Comment(post, Noa, "There"));
        Tell(NoticeType.Comment, Mika, post, gone);
        Tell(NoticeType.Comment, Noa, post, there);
        // The comment goes but its notice stays, and is shown as the second row, since the later
        // notice of Noa stands above it.
        Insert("DELETE FROM comment WHERE id = ?1", gone);
        foreach (var person in (long[])[Mika, Noa])
            Insert("INSERT INTO friend_request (account, target, at) VALUES (?1, ?2, 0)", person, Me);
        Open();

        Play("tap noticeButton\ntap commentButton\nwait deleteBg\nwait 1\npicture notices-gone\ntap NoticeCommentCell[2]");
        Play("wait text \"This comment is gone\"");
        // The list is already open, so its first row still looks intact and learns only from the
        // tap that its post is gone.
        Insert("DELETE FROM post WHERE id = ?1", post);
        Play("tap NoticeCommentCell[1]\nwait NoticeCommentCell[1]/deleteBg\nwait 1\npicture notices-gone-since\ntap exitButton");
        Reach(ScreenName.NoticeMainPanel);

        // One request is withdrawn, and who sent the other one gets blocked. The list loads anew when its last row goes.
        Play("tap addFriendButton\nwait NoticeFriendRequestCell[2]");
        Insert("UPDATE friend_request SET status = 3 WHERE account = ?1", Noa);
        Play("tap NoticeFriendRequestCell[1]/acceptButton\nwait gone NoticeFriendRequestCell[2]");
        Play("tap NoticeFriendRequestCell/profileButton\ntap titleOtherButton\ntap PopupActionSheet/buttons2");
        Server.Switches.Add(new("/user/", Outcome.Fail));
        Play("tap PopupDialog2Buttons/button2\nwait gone PopupDialog2Buttons\ntap exitButton\nwait text Expired");
        Picture("notices-expired");
        // Noa's withdrawn request left the list when it was accepted, and the reload brings it
        // back as expired. Mika, who is blocked by now, does not return.
        Assert.Equal([Noa], Rows<FriendRequestFeedData>().Select(row => row.userDataSingleInstanced.id));
    }

    /// <summary>
    /// Gives the data of the rows in their order, from the first scroll view of the current page. A
    /// row of another type makes the cast throw.
    /// </summary>
    static IEnumerable<T> Rows<T>() =>
        Panels.currentPanel!.InChildren<UIScrollView>()!.dataList.Select(entry => (T)entry.data!);

    /// <summary>
    /// Without a thread the comment is of type 1 and its parent is the post; with one it is of type
    /// 2 and its parent is the comment answered. The result serves as the comment's id.
    /// </summary>
    long Comment(long post, long author, string text, long? thread = null) => Insert("""
        INSERT INTO comment (post, type, parent, account, content, created) VALUES (?1, ?2, ?3, ?4, ?5, 0)
        """, post, thread == null ? 1 : 2, thread ?? (object)DBNull.Value, author, text);
}
