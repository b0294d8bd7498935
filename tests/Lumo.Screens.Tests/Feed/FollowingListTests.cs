/*
 * Shows the list of posts by followed people on its own, apart from the main feed, and checks its
 * texts, likes, film playback and empty state. The feed is opened first, because following goes
 * through its first post and that post's film is the one expected to play here.
 */
using Lumo.App.Data;

namespace Lumo.Client.Tests;

public class FollowingListTests : FeedTest
{
    [Fact]
    public void Films_texts_and_likes_of_the_people_one_follows()
    {
        OpenFeed();
        Play("tap PostCellView[1]/followButton\nwait PostCellView[1]/followCancelButton");
        var author = PostDataManager.Instance.GetData(PostsIn(Feed.recommendScroller)[0])!.user;
        // Four lines are too long for the folded cell, which brings up the stretchButton. Being
        // the latest post of the followed author, it stands in FollowingCell[1].
        var post = Publish(author.id, "One line\nanother one\na third one\nand the last one.");
        var list = Show("UICells/FollowingList");
        Play($"""
            wait FollowingCell
            picture following-list
            tap FollowingCell[1]/stretchButton
            wait gone FollowingCell[1]/stretchButton
            tap FollowingCell[1]/likeButton
            wait FollowingCell[1]/cancelLikeButton
            picture following-list-whole
            """);
        Assert.Equal(1, Stored("SELECT count(*) FROM post_like WHERE account = ?1 AND post = ?2", Me, post));

        // The film plays while it is in the middle.
        var player = list.Get<VideoPlayer>()!;
        Play("drag 540 1600 by 0 1400\nwait FollowingCell/videoDisplay\npicture following-list-film");
        // The author was taken from the first recommended post, so its stream is the film that
        // should play here.
        Assert.Equal((PostDataManager.Instance.GetData(PostsIn(Feed.recommendScroller)[0])!.stream, true),
            (player.Path, player.Playing));
        Play("drag 540 600 by 0 -1400\nwait gone FollowingCell/videoDisplay");
        // Dragging back moves the film out of the middle, and the player must then give up its
        // path and not merely pause.
        Until(() => player.Path == "");
    }

    [Fact]
    public void Who_follows_nobody_is_told()
    {
        OpenFeed();
        Show("UICells/FollowingList");
        Play("wait NoPeopleCell\npicture following-list-empty");
    }
}
