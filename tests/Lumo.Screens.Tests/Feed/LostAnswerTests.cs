/*
 * Checks what the app shows and keeps when requests about comments and posts are lost, dropped,
 * held or refused, or concern something already deleted. Most tests begin with OpenComments, which
 * leaves three known comments on the first recommended post and opens its comment panel. They then
 * switch a fault on in the server or delete rows behind the app's back, act through scripts, and
 * compare the rows shown, the text in the input and the database. A using block limits a fault to
 * the steps inside it.
 */
using Lumo.App;
using Lumo.Server;

namespace Lumo.Client.Tests;

/// <summary>What is said, and what is kept, while answers are lost, late or refusals.</summary>
public class LostAnswerTests : FeedTest
{
    /// <summary>
    /// A toast comes after a failure as well as after a success, so this script suits both. Waiting
    /// for DialogLoading to go ensures that the sending is over before anything is asserted.
    /// </summary>
    const string Say = "tap sendMessageInput\ntype \"Hello there\"\ntap sendCommentButton\nwait toast\nwait gone DialogLoading";

    /// <summary>
    /// The cast throws when another panel is on top, so a test has to be back on the comment panel
    /// before it uses this.
    /// </summary>
    static CommentWriterPanel Writer => (CommentWriterPanel)Panels.currentPanel!;

    /// <summary>
    /// The texts from the top down, answers included. The row with the count is a CommentRow too
    /// and has to be taken out by hand.
    /// </summary>
    static List<string> Shown => [.. Writer.InChildren<UIScrollView>()!.dataList.Select(row => row.data)
        .OfType<CommentRow>().Where(row => row is not CommentCountFeedData).Select(row => row.comment.content ?? "")];

    /// <summary>
    /// Leaves exactly three comments and returns the post's id. They are written from Noa to Leo
    /// and shown the other way round, latest first: CommentCell[1] is Leo's, [2] Mika's and [3]
    /// Noa's. The panel must have finished changing before scripts go on.
    /// </summary>
    long OpenComments()
    {
        Server.Backend.Db.Write(sql => sql.Run("DELETE FROM comment"));
        OpenFeed();
        var post = PostsIn(Feed.recommendScroller)[0];
        foreach (var (author, text) in new[] { (1003, "From Noa"), (1002, "From Mika"), (1001, "From Leo") }) Comment(post, author, text);
        Play("tap PostCellView[1]/commentButton\nwait CommentCell[3]");
        Until(() => !Panels.PanelChanging);
        return post;
    }

    /// <summary>
    /// Writes past the app and its server requests, so an open panel does not learn of the row by
    /// itself.
    /// </summary>
    long Comment(long post, long author, string text) => Server.Backend.Db.Write(sql => sql.Insert(
        "INSERT INTO comment (account, post, type, content, created) VALUES (?1, ?2, 1, ?3, 0)", author, post, text));

    [Fact]
    public void The_feed_begins_again_after_its_last_post()
    {
        OpenFeed();
        var list = Feed.recommendScroller;
        for (var load = 0; load < 8; load++)
        {
            // Loads must not overlap, so each waits for the one before. After each of the eight
            // the list must still have rows, also once the posts have run out.
            Until(() => !list.loading);
            Finish(Done(list.WaitLoadLatestData()));
            Assert.NotEmpty(list.dataList);
        }

        // Turns a plain Task into one with a result for Finish. An exception in the work still
        // comes through the await.
        static async Task<bool> Done(Task work)
        {
            await work;
            return true;
        }
    }

    [Fact]
    public void A_comment_whose_answer_is_lost_is_not_made_twice()
    {
        var post = OpenComments();
        // The server stores the comment but its answer never arrives. The app cannot know that, so
        // it keeps the text for another try.
        using (Server.Switches.Add(new("/comment/send", Outcome.Lose))) Play(Say);
        Assert.Equal("Hello there", Writer.sendMessageInput.Text);
        Play("tap sendCommentButton\nwait text \"Hello there\"");
        // Both sendings together may leave one row in the database and one on the screen. The
        // second must be recognised as the first one repeated.
        Assert.Equal(1, Stored("SELECT count(*) FROM comment WHERE account = ?1", Me));
        Assert.Equal(1, Shown.Count(text => text == "Hello there"));
        Assert.Equal("", Writer.sendMessageInput.Text);

        // Whoever means it says it again.
        Play("wait gone toast\n" + Say);
        // The same words sent after a success are a new comment, so a repetition cannot be told by
        // its text alone.
        Assert.Equal(2, Stored("SELECT count(*) FROM comment WHERE account = ?1 AND post = ?2", Me, post));
    }

    [Fact]
    public void A_refused_comment_can_be_changed()
    {
        OpenComments();
        using (Server.Switches.Add(new("/comment/send", Outcome.Code, "A0450"))) Play("tap CommentCell[1]\n" + Say);
        Assert.Equal("Hello there", Writer.sendMessageInput.Text);
        Play("tap sendCommentButton\nwait CommentSubCell");
        // The comment still answers Leo's, which was tapped before the refusal, so it stands right
        // below it and not at the top.
        Assert.Equal(["From Leo", "Hello there", "From Mika", "From Noa"], Shown);
    }

    [Fact]
    public void An_answer_stands_below_the_comment_that_was_tapped_whatever_goes_above()
    {
        var post = OpenComments();
        Play("wait 1\nkey enter\ntype \"Mine\"\nkey enter\nwait toast\nwait gone toast");
        // The own comment is now at the top, which makes Leo's the second. Deleting the own one
        // moves Leo's up while the answer is being typed, and the answer must still go to Leo.
        Play("tap CommentCell[2]\ntype \"To Leo\"");
        Play("hold CommentCell[1] 0.8\ntap PopupActionSheet/buttons1\ntap PopupDialog2Buttons/button2\nwait gone text \"Mine\"");
        Play("tap sendCommentButton\nwait CommentSubCell");
        Assert.Equal(["From Leo", "To Leo", "From Mika", "From Noa"], Shown);

        // Each text belongs to the person for whom it was begun.
        Play("wait gone toast\ntap CommentCell[2]\ntype \"For Mika\"\ntap CommentCell[3]");
        // Choosing Noa's comment puts Mika's unfinished text away, and choosing Mika's again
        // brings it back.
        Assert.Equal("", Writer.sendMessageInput.Text);
        Play("type \"For Noa\"\nkey enter\nwait text \"For Noa\"\nwait gone toast\ntap CommentCell[2]");
        Assert.Equal("For Mika", Writer.sendMessageInput.Text);
        // The parent's author is account 1003, Noa, hence 3 once 1000 is taken off.
        Assert.Equal(3, Stored("SELECT account FROM comment WHERE id = (SELECT parent FROM comment WHERE content = 'For Noa')") - 1000);
        // Three to begin with, plus \"Mine\" and \"To Leo\", less the deleted \"Mine\", plus \"For
        // Noa\" makes 5. \"For Mika\" was never sent.
        Assert.Equal(5, Stored("SELECT comment_count FROM post WHERE id = ?1", post));
    }

    [Fact]
    public void A_post_is_gone_only_when_the_server_says_so()
    {
        var post = Publish(Me, "Still here");
        OpenFeed();
        // Without an answer the panel offers a retry. The errorStatus, which stands for a post
        // that is not there, must not show.
        using (Server.Switches.Add(new("/stream/", Outcome.Drop)))
        {
            Panels.PushPanel(ScreenName.SinglePostDisplayPanel, $"{post}");
            Play("wait SinglePostDisplayPanel/retryButton\npicture post-offline\nwait gone errorStatus");
        }

        using (Server.Switches.Add(new("/stream/", Outcome.Hold)))
        {
            // While the answer is held back, five seconds of waiting must not be taken for a
            // missing post either. The text is expected after the block without another tap.
            Play("tap SinglePostDisplayPanel/retryButton\nwait 5\nwait gone errorStatus");
        }

        Play("wait text \"Still here\"");
    }

    [Fact]
    public void What_is_gone_already_leaves_its_list()
    {
        OpenComments();
        Play("tap sendMessageInput\ntype \"Mine\"\nkey enter\nwait toast\nwait gone toast");
        // The server deletes the comment but the answer is lost, so the row stays. The second
        // deletion finds nothing on the server, and that must take the row away too.
        using (Server.Switches.Add(new("/comment/delete", Outcome.Lose))) Delete();
        Assert.Contains("Mine", Shown);
        Play("wait gone toast");
        Delete();
        Assert.DoesNotContain("Mine", Shown);

        // Blocked people take their comments along, and the title counts those that are left.
        Play("tap CommentCell[2]/useravatarButton\nwait UserCenterPanel");
        Finish(Blocks.Block(1002));
        Panels.PopPanel();
        Reach(ScreenName.CommentPanel);
        Assert.Equal(["From Leo", "From Noa"], Shown);
        Assert.Equal("Comments (2)", Writer.commentCountText.Text);

        // What was to be said to a comment that has gone is said to all.
        Play("tap CommentCell[1]\ntype \"To Leo\"");
        Server.Backend.Db.Write(sql => sql.Run("DELETE FROM comment WHERE content = 'From Leo'"));
        // The first sending is refused because Leo's comment is gone. His row leaves, the text
        // stays, and the second sending makes it a comment of its own, at the top.
        Play("tap sendCommentButton\nwait toast\nwait gone text \"From Leo\"\nwait gone toast\ntap sendCommentButton\nwait toast");
        Assert.Equal(["To Leo", "From Noa"], Shown);

        // What cannot be liked any more goes too.
        Server.Backend.Db.Write(sql => sql.Run("DELETE FROM comment WHERE content = 'From Noa'"));
        Play("wait gone toast\ntap CommentCell[2]/likeToogle\nwait toast\nwait gone text \"From Noa\"");
        Assert.Equal("Comments (1)", Writer.commentCountText.Text);

        // Works on the first row, so the own comment has to be at the top. It ends with the toast,
        // whether or not the deletion succeeded.
        void Delete() => Play("hold CommentCell[1] 0.8\ntap PopupActionSheet/buttons1\ntap PopupDialog2Buttons/button2\nwait toast");
    }

    [Fact]
    public void Who_answers_what_has_gone_comes_back_to_what_is_there()
    {
        var post = OpenComments();
        Play("tap CommentCell[1]\ntype \"To Leo\"\nkey enter\nwait CommentSubCell\nwait gone toast");
        Play("tap CommentSubCell\nwait CommentOthersCell[2]\ntap sendMessageInput\ntype \"Me too\"");
        // Both the comment and its answer vanish while their page is open, so there is nothing
        // left to return to but the comment panel.
        Server.Backend.Db.Write(sql => sql.Run("DELETE FROM comment WHERE content IN ('From Leo', 'To Leo')"));
        Play("tap sendCommentButton\nwait toast");
        Reach(ScreenName.CommentPanel);
        Assert.Equal(["From Mika", "From Noa"], Shown);
        Assert.Equal("Comments (2)", Writer.commentCountText.Text);

        Play("wait gone toast\ntap CommentCell[1]\ntype \"To Mika\"");
        // Now the post itself goes. Sending must lead back past the comment panel to the main one,
        // and the feed must drop the post.
        Server.Backend.Db.Write(sql => sql.Run("UPDATE post SET status = 0 WHERE id = ?1", post));
        Play("tap sendCommentButton\nwait toast");
        Reach(ScreenName.MainPanel);
        Until(() => !PostsIn(Feed.recommendScroller).Contains(post));
    }
}
