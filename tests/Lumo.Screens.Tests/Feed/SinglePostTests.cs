/*
 * Opens the panel that shows a single post by pushing it with the post's id as text, over a feed
 * that is already loaded. One test likes, comments on, shares and deletes through it; the other
 * gives it ids that lead to no visible post and expects the errorStatus.
 */
using Lumo.App.Data;

namespace Lumo.Client.Tests;

public class SinglePostTests : FeedTest
{
    const string Panel = ScreenName.SinglePostDisplayPanel;

    [Theory]
    [InlineData("en", "Nice")]
    [InlineData("zh", "真好")]
    public void One_post_by_itself(string language, string comment)
    {
        OpenFeed(language);
        var film = PostsIn(Feed.recommendScroller)[0];
        // Read before the like, so that the test needs no fixed number and can ask for exactly one
        // more.
        var likes = PostDataManager.Instance.GetData(film)!.starCount;
        Panels.PushPanel(Panel, $"{film}");
        Play($"""
            wait {Panel}/videoDisplay
            picture post-{language}
            tap likeToggle
            wait 0.7
            tap commentBtn
            tap sendMessageInput
            type "{comment}"
            key enter
            wait text "{comment}"
            tap closeButton
            tap shareBtn
            picture post-share-{language}
            tap SharePopup/exitBtn
            """);
        // The shared data of the post is watched here, not the panel, so the like must also reach
        // the feed beneath.
        Until(() => PostDataManager.Instance.GetData(film)!.starCount == likes + 1);

        // An own one can be deleted, after which there is nothing to see.
        var own = Publish(Me, "Mine");
        Panels.PushPanel(Panel, $"{own}");
        Play($"""
            wait text "Mine"
            picture post-own-{language}
            tap shareBtn
            tap bottomBtns4
            tap PopupDialog2Buttons/button2
            wait errorStatus
            picture post-deleted-{language}
            """);
        // Deleting keeps the row and sets its status to 0.
        Assert.Equal(0, Stored("SELECT status FROM post WHERE id = ?1", own));
    }

    [Theory]
    [InlineData("no number")]
    [InlineData("987654321")]
    [InlineData("hidden")]
    public void A_post_that_nobody_may_see_is_not_there(string id)
    {
        // \"hidden\" is a mark for a post that exists but is another account's with visible = 2.
        // Its id is known only once it is published. The other cases are a text that is no id and
        // an id without a post.
        if (id == "hidden") id = $"{Publish(1001, "Secret", visible: 2)}";
        OpenFeed();
        Panels.PushPanel(Panel, id);
        Play("wait errorStatus");
    }
}
