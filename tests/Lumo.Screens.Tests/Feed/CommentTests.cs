/*
 * Plays a user who writes, answers and deletes comments below a post, with the app and its server
 * both running in the test. Scripts steer the screens, and Server.Switches drops or holds chosen
 * requests to bring about lost connections and late answers. OpenComments comes first in most
 * tests, as it sets the post whose comment count they compare. A switch made with using ends with
 * its block, and from then on requests get through again.
 */
using Lumo.App;
using Lumo.App.Data;
using Lumo.Server;

namespace Lumo.Client.Tests;

public class CommentTests : FeedTest
{
    /// <summary>
    /// Set by OpenComments. Until then Post has nothing to look up.
    /// </summary>
    long _post;

    PostDataSingleInstanced Post => PostDataManager.Instance.GetData(_post)!;

    void OpenComments(string language = "en")
    {
        OpenFeed(language);
        // Lists in C# count from 0 and scripts from 1, so this is the post of PostCellView[1].
        _post = PostsIn(Feed.recommendScroller)[0];
        Play("tap PostCellView[1]/commentButton\nwait CommentCell");
    }

    /// <summary>The thread would close when its comment has gone, but the user is back in the list already.</summary>
    [Fact]
    public void Who_leaves_a_thread_before_its_comment_is_deleted_stays_with_the_others()
    {
        OpenComments();
        Play("tap sendMessageInput\ntype \"Where is this?\"\nkey enter\nwait text \"Where is this?\"");
        Play("tap CommentCell[1]\ntype \"I agree\"\nkey enter\nwait text \"I agree\"\ntap CommentSubCell[1]\nwait CommentOthersCell[2]");
        // Keeps the answer to the deletion back until the switch is disposed.
        var way = Server.Switches.Add(new("/comment/delete", Outcome.Hold));
        Play("hold CommentOthersCell[1] 0.8\ntap PopupActionSheet/buttons1\ntap PopupDialog2Buttons/button2");
        // The request has to be on its way before the thread is closed, or the deletion would not
        // overlap with leaving.
        Until(() => Asked("/comment/delete") > 0);
        Play("tap closeButton\nwait gone CommentSubPanel");
        way.Dispose();
        // The further wait gives a late closing time to happen. It would take the list away and
        // the last line would notice.
        Play("wait gone text \"Where is this?\"\nwait 1");
        Assert.Equal(ScreenName.CommentPanel, Panels.GetCurrentPanelName());
    }

    [Theory]
    [InlineData("en", "Where is this?", "I agree", "Me too")]
    [InlineData("zh", "这是哪里？", "同意", "我也是")]
    public void A_conversation_below_a_post(string language, string comment, string reply, string third)
    {
        OpenComments(language);
        // Remembers whether replies were shown beforehand, as the end has to look the same again.
        var (before, others) = (Post.commentCount, SceneObject.First<CommentSubCell>() != null);
        Play($"""
            picture comments-{language}
            tap sendMessageInput
            type "{comment}"
            tap sendCommentButton
            wait text "{comment}"
            picture comments-sent-{language}
            tap CommentCell[1]
            type "{reply}"
            key enter
            wait text "{reply}"
            tap CommentSubCell[1]
            wait CommentOthersCell[2]
            tap CommentOthersCell[2]
            picture comments-answer-{language}
            type "{third}"
            key enter
            wait CommentOthersCell[3]
            picture comments-thread-{language}
            """);
        // The comment, the reply and the answer to the reply count alike, both in the app and in
        // the server's table.
        Assert.Equal((before + 3, before + 3),
            (Post.commentCount, Stored("SELECT comment_count FROM post WHERE id = ?1", _post)));

        // The thread's changes are there in the list of comments, and the deleted comment takes its replies along.
        Play($"""
            tap closeButton
            wait CommentSubCell[2]
            hold CommentCell[1] 0.8
            tap PopupActionSheet/buttons1
            tap PopupDialog2Buttons/button2
            wait gone text "{comment}"
            wait gone text "{reply}"
            picture comments-deleted-{language}
            """);
        // Deleting the one comment takes away three, so both counts are back at the start.
        Assert.Equal((before, before),
            (Post.commentCount, Stored("SELECT comment_count FROM post WHERE id = ?1", _post)));
        Assert.Equal(others, SceneObject.First<CommentSubCell>() != null);
    }

    [Fact]
    public void A_text_survives_until_the_server_has_had_it()
    {
        OpenComments();
        var before = Post.commentCount;
        // Sending fails only within this block. The toast is awaited inside it, so the failure has
        // been shown before the connection returns.
        using (Server.Switches.Add(new("/comment/send", Outcome.Drop)))
        {
            Play("tap sendMessageInput\ntype \"Hello there\"\ntap sendCommentButton\nwait toast");
            Picture("comment-offline");
        }

        // Also when its page is closed meanwhile.
        Play("tap closeButton\nwait gone CommentPanel\ntap PostCellView[1]/commentButton\nwait CommentCell");
        var panel = (CommentPanel)Panels.currentPanel!;
        // The text is back in a newly opened page, and the failed attempt has not raised the
        // count.
        Assert.Equal(("Hello there", before), (panel.sendMessageInput.Text, Post.commentCount));
        Play("tap sendCommentButton");
        Until(() => Post.commentCount == before + 1);
        // The text may go only now that the count shows the comment has arrived.
        Assert.Equal("", panel.sendMessageInput.Text);
    }

    [Fact]
    public void A_comment_that_was_sent_is_shown_also_when_the_others_could_not_be_loaded()
    {
        OpenFeed("en");
        using (Server.Switches.Add(new("/comment/list", Outcome.Drop)))
            Play("tap PostCellView[1]/commentButton\nwait CommentPanel/internetErrorInfo");
        // The error left by the failed loading has to give way to the user's own comment.
        Play("tap sendMessageInput\ntype \"Where is this?\"\nkey enter\nwait text \"Where is this?\"\nwait gone internetErrorInfo");
    }

    [Fact]
    public void Comments_are_not_counted_twice_when_they_could_not_be_loaded_again()
    {
        OpenComments();
        // Lets the first loading finish, so that whatever it does to the count is already in the
        // number compared below.
        Play("wait 2");
        var before = Post.commentCount;
        // Drops one request only, the reload that the pull below sets off.
        Server.Switches.Add(new("/comment/list", Outcome.Drop) { Times = 1 });
        Play("drag 540 1300 by 0 -700\nwait CommentPanel/internetErrorInfo\nwait 1");
        Assert.Equal(before, Post.commentCount);
    }

    [Fact]
    public void Replies_can_be_pulled_before_their_comment_is_there()
    {
        OpenComments();
        Play("tap CommentCell[1]\ntype \"Me too\"\nkey enter\nwait text \"Me too\"");
        // With these requests held, the thread opens but its comment can't arrive.
        using (Server.Switches.Add(new("/comment/*", Outcome.Hold)))
        {
            Play("tap CommentSubCell[1]\nwait CommentSubPanel");
            // The panel must have finished changing before its scroll view is asked to load.
            Until(() => Panels.currentPanel is CommentSubPanel && !Panels.PanelChanging);
            ((CommentSubPanel)Panels.currentPanel!).dataSource.Get<UIScrollView>()!.LoadLatestData();
            Frames(10);
        }

        // The block has ended and the held answers come in. The second cell shows that the early
        // pull did not keep the reply from appearing.
        Play("wait CommentOthersCell[2]");
    }

    [Fact]
    public void A_post_that_is_gone_takes_its_comments_along()
    {
        OpenFeed();
        // Done after the feed is open, so the cell is still there to be tapped although its post
        // no longer exists.
        Forget("post");
        Play("tap PostCellView[1]/commentButton");
        Reach(ScreenName.MainPanel);
        Play("wait text \"This post is gone\"");
    }
}
