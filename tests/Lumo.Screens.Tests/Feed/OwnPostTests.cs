/*
 * Covers what a post's share menu offers: changing who sees it, saving its picture, deleting it,
 * hiding it and reporting it, the last also for comments. The constructor points the save folders
 * at the test's own folder before the app starts. The tests go through the menus with scripts and
 * then check files, database rows and the requests that the server received. Delete and Report
 * hold the steps that are repeated.
 */
using Lumo.Server;

namespace Lumo.Client.Tests;

public class OwnPostTests : FeedTest
{
    /// <summary>
    /// Starts in the middle of a command: the caller writes \"tap \" before it, with or without the
    /// path of a cell.
    /// </summary>
    const string Save = "shareButton\ntap bottomBtns2";

    public OwnPostTests()
    {
        // Names a path without creating it, so one test can expect the app to make the folder and
        // another can put a file in its way.
        Settings.Set("folders.pictures", Folder["album"]);
        Settings.Set("folders.videos", Folder["album"]);
    }

    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void The_own_page_has_all_that_can_be_done_with_own_posts(string language)
    {
        // The second is published later and therefore stands at the top, so PostCellView[1] means
        // the second until it is deleted.
        var posts = (First: Publish(Me, "The first one"), Second: Publish(Me));
        OpenFeed(language);
        Play($"""
            tap information
            wait PostCellView
            picture own-page-{language}
            drag 540 1600 by 0 700
            tap PostCellView[1]/shareButton
            picture own-menu-{language}
            tap bottomBtns3
            picture own-visible-{language}
            tap privateBtn
            wait gone PostPermissionPopup
            """);
        Until(() => Stored("SELECT visible FROM post WHERE id = ?1", posts.Second) == 2);
        Play($"wait visible\npicture own-hidden-{language}");

        Play($"tap PostCellView[1]/{Save}");
        // GetFiles throws for a folder that does not exist yet, so its existence has to be checked
        // first on each try.
        Until(() => Directory.Exists(Folder["album"]) && Directory.GetFiles(Folder["album"], "*.jpg").Length == 1);
        Play("wait gone DialogLoading");
        // The folder for temporary files must have been made and emptied again: GetFiles would
        // throw if it were missing.
        Assert.Empty(Directory.GetFiles(Path.Combine(Folders.Data, "sharetemp")));

        // A refused deletion leaves the post; then one goes after the other, and the placeholder comes back.
        Server.Switches.Add(new("/stream/delete", Outcome.Fail) { Times = 1 });
        // The rule spends itself on this deletion, so the post keeps status 1 and stays at the
        // top. The next call deletes it and the last one deletes the first post.
        Delete();
        Assert.Equal(1, Stored("SELECT status FROM post WHERE id = ?1", posts.Second));
        Delete();
        Play("wait text \"The first one\"");
        Delete();
        Play($"wait UserEmptyCell\npicture own-empty-{language}");
    }

    /// <summary>
    /// Deletes the top post and returns once one more deletion request has been received, whether
    /// it was granted or refused. Counting from the number before the taps lets it be called
    /// repeatedly in one test.
    /// </summary>
    void Delete()
    {
        var earlier = Deletions();
        Play("tap PostCellView[1]/shareButton\ntap bottomBtns4\ntap PopupDialog2Buttons/button2");
        Until(() => Deletions() > earlier);

        int Deletions() => Requests.Count(request => request.Path == "/stream/delete");
    }

    [Fact]
    public void A_save_is_tried_three_times()
    {
        Publish(Me);
        OpenFeed();
        Play("tap information\nwait PostCellView");
        // A plain file where the folder should be makes writing fail, whichever account runs the
        // test.
        File.WriteAllText(Folder["album"], "not a folder");
        Play($"drag 540 1600 by 0 700\ntap {Save}\npicture save-refused");
        Play("wait text \"Your Pictures folder can't be written. Please check it\"");
        // Each try fetches the picture with its watermark again, so the number of these requests
        // is the number of tries.
        Assert.Equal(3, Requests.Count(request => request.Path.Contains("watermark") && request.Method == "GET"));
    }

    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void Posts_and_comments_can_be_reported_and_hidden(string language)
    {
        // So few that each list shows all.
        Server.Backend.Db.Write(sql => sql.Run("DELETE FROM post WHERE id NOT IN (SELECT DISTINCT post FROM comment LIMIT 4)"));
        OpenFeed(language);
        // Newest is opened first so that it has its posts loaded. Hiding a post in the recommended
        // list must take it out of this one as well.
        Play("tap NewestTab\nwait PostCellView\ntap RecommendedTab\nwait PostCellView");
        var hidden = PostsIn(Feed.recommendScroller)[0];
        Assert.Contains(hidden, PostsIn(Feed.newestScroller));
        Play("tap PostCellView[1]/shareButton\ntap bottomBtns5");
        Until(() => !PostsIn(Feed.recommendScroller).Contains(hidden));
        Play("tap NewestTab\nwait PostCellView\ntap RecommendedTab\nwait PostCellView");
        Assert.DoesNotContain(hidden, PostsIn(Feed.newestScroller));
        Assert.Equal(1, Stored("SELECT count(*) FROM post_mute WHERE account = ?1 AND post = ?2", Me, hidden));

        Report("tap PostCellView[1]/shareButton\ntap bottomBtns6", ScreenName.MainPanel, $"post-{language}");
        Play("tap PostCellView[1]/commentButton\nwait CommentCell\nhold CommentCell[1] 0.8");
        Report("tap PopupActionSheet/buttons1", ScreenName.CommentPanel, $"comment-{language}");
        // One report for the post and one for the comment.
        Assert.Equal(2, Stored("SELECT count(*) FROM report WHERE account = ?1", Me));
    }

    /// <summary>
    /// The way is a script that opens the page of reasons, and back is the screen that must show
    /// once the report is sent. The name keeps the pictures of posts and comments in the two
    /// languages apart.
    /// </summary>
    void Report(string way, string back, string name)
    {
        Play(way);
        Reach(ScreenName.UserChooseReportPanel);
        Play($"picture report-{name}-reasons\ntap ButtonPanel/Button[2]");
        Reach(ScreenName.UserReportPanel);
        Play($"tap opinionInput\ntype \"Please have a look\"\npicture report-{name}\ntap sendOpinionButton");
        Reach(back);
    }
}
