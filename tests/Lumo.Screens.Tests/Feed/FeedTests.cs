/*
 * Drives the app's feed through tap scripts against the test backend and checks what the feed's
 * lists, the shared post and user data and the database then hold. A test sets up rows, settings
 * or server switches first, calls OpenFeed or StartApp, and then alternates Play, which runs
 * script steps, with Until, which waits for a condition that comes true some time after a tap. The
 * tests cover liking and following, film playback, failed requests, deleted posts and the
 * steadiness of the scrolling lists.
 */
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.UI;
using Lumo.Server;

namespace Lumo.Client.Tests;

public class FeedTests : FeedTest
{
    /// <summary>
    /// Looked up anew at each use, and from the recommended list whichever tab is showing. A test
    /// can therefore ask what this player does after its list has been left.
    /// </summary>
    static VideoPlayer Player => Feed.recommendScroller.Get<VideoPlayer>()!;

    static UserDataSingleInstanced AuthorOf(long post) => PostDataManager.Instance.GetData(post)!.user;

    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void A_look_round_the_feed(string language)
    {
        OpenFeed(language);
        var film = PostsIn(Feed.recommendScroller)[0];
        var author = AuthorOf(film);
        Play($"""
            wait videoDisplay
            picture feed-film-{language}
            tap PostCellView[1]/likeToogle
            wait 0.7
            tap PostCellView[1]/followButton
            wait PostCellView[1]/followCancelButton
            picture feed-liked-{language}
            """);
        // The button changes on the screen apart from the row being written, so the database is
        // polled here instead of being read once.
        Until(() => Stored("SELECT count(*) FROM post_like WHERE account = ?1 AND post = ?2", Me, film) == 1);
        Assert.Equal(1, Stored("SELECT count(*) FROM follow WHERE account = ?1 AND target = ?2", Me, author.id));
        Assert.Equal(1, UserDataManager.Instance.GetData(Me)!.followingCount);

        // The update carries just an id and a level, and the cell on the screen must follow it
        // without a reload: level 2 brings the Intimacy mark and level 0 takes it away.
        UserDataManager.Instance.UpdateData(new() { id = author.id, friendshipLevel = 2 });
        Play("wait PostCellView[1]/Intimacy");
        UserDataManager.Instance.UpdateData(new() { id = author.id, friendshipLevel = 0 });
        Play("wait gone PostCellView[1]/Intimacy");

        // The drag carries the first post off the screen. An empty path means that the player has
        // let the film go, whereas a pause would keep the path.
        Play("drag 540 1600 by 0 1400");
        Until(() => Player.Path == "");
        Play($"tap FollowingTab\nwait PostCellView\npicture feed-following-{language}");
        // One account is followed, so each post here must be by that author. Assert.Same also
        // demands that both lists share a single user object and hold no equal copies.
        Assert.All(PostsIn(Feed.followingScroller), post => Assert.Same(author, AuthorOf(post)));

        // The count is taken once the list has loaded everything, since a further page on its way
        // would raise it and spoil the comparison below.
        Until(() => Feed.followingScroller.loadedAll);
        var loads = Asked("/stream/following/list");
        Play("tap NewestTab\nwait PostCellView\ntap FollowingTab\nwait PostCellView");
        // Going to another tab and back shows the posts already held and sends no new request.
        // Tapping the square while the feed is showing does send one, as the next steps check.
        Assert.Equal(loads, Asked("/stream/following/list"));
        Until(() => !Feed.followingScroller.loading);
        Play("tap square");
        Until(() => Asked("/stream/following/list") > loads);
        // The film that was shown must be among the noted ids. They are split at the commas so
        // that whole ids are compared: 12 must not pass because 112 is there.
        Assert.Contains($"{film}", TempDataManager.Instance.GetTempStreamIdList().Split(','));
    }

    [Fact]
    public void One_film_plays_at_a_time_and_none_behind_another_page()
    {
        OpenFeed();
        Play("wait videoDisplay");
        // Kept for the comparisons below, which tell a pause (same path, Paused) from an end
        // (empty path).
        var address = Player.Path;
        Assert.True(Player.Playing);

        // Another page covers it: the film waits there, and goes on afterwards.
        Play("tap PostCellView[1]/commentButton");
        Reach(ScreenName.CommentPanel);
        Assert.Equal((address, true), (Player.Path, Player.Paused));
        Play("tap closeButton");
        Reach(ScreenName.MainPanel);
        Assert.Equal((address, true), (Player.Path, Player.Playing));

        // Another tab takes its place: it ends, and begins anew.
        Play("tap tabbedNavigator/home");
        Assert.Equal("", Player.Path);
        Play("tap square\nwait videoDisplay");
        Assert.Equal((address, true), (Player.Path, Player.Playing));
    }

    [Fact]
    public void A_film_goes_on_when_its_list_is_refreshed()
    {
        // The newest of all, so that each refresh brings it to the top again.
        Server.Backend.Db.Write(sql => sql.Run("""
            INSERT INTO post (account, word, type, stream, thumbnail, visible, status, created, updated)
            SELECT account, word, type, stream, thumbnail, 0, 1, created, updated FROM post WHERE type = 2 LIMIT 1
            """));
        OpenFeed();
        Play("tap NewestTab\nwait videoDisplay");
        // The player is fetched once, before the refresh, and the same object is examined
        // afterwards. A refresh that gave the film to another player would fail here.
        var player = Feed.newestScroller.Get<VideoPlayer>()!;
        var (address, loads) = (player.Path, Asked("/stream/newest/list"));
        // The first load has to be over, so that the request counted below is the one the tap asks
        // for.
        Until(() => !Feed.newestScroller.loading);
        Play("tap square");
        Until(() => Asked("/stream/newest/list") > loads && !Feed.newestScroller.loading);
        Until(() => player.Playing);
        Assert.Equal(address, player.Path);
    }

    [Fact]
    public void A_bad_connection_costs_nothing_that_is_there()
    {
        Settings.Set("language", "en");
        // With Times = 1 a rule spends itself on one request: the first load of each list fails
        // and the retry gets through. The rules must be in place before StartApp.
        Server.Switches.Add(new("/stream/recommend/list", Outcome.Fail) { Times = 1 });
        Server.Switches.Add(new("/stream/newest/list", Outcome.Fail) { Times = 1 });
        StartApp();
        Reach(ScreenName.MainPanel);
        Play("tap square\nwait internetErrorInfo\npicture feed-offline");
        Play("tap internetErrorInfo/retryButton\nwait PostCellView");

        // A tab that has failed tries again when it is next seen.
        Play("tap NewestTab\nwait internetErrorInfo\ntap RecommendedTab\nwait PostCellView");
        Play("tap NewestTab\nwait PostCellView\nwait 1");

        // So does one that had posts and could not be refreshed. Nobody can tap them behind the panel.
        Server.Switches.Add(new("/stream/newest/list", Outcome.Fail) { Times = 1 });
        Play("drag 540 1300 by 0 -700\nwait internetErrorInfo");
        // The tap must find no button behind the error panel. Patience is cut to 1 so that this
        // expected failure comes soon, and is raised to 120 again for the steps that should
        // succeed.
        Assert.Throws<ScriptException>(() => Play("patience 1\ntap PostCellView[1]/userButton"));
        Play("patience 120\ntap home\nwait playerRoleButton");
        Play("tap square\ntap PostCellView[1]/commentButton\ntap CommentPanel/closeButton");
        Play("tap RecommendedTab\nwait PostCellView");
        var first = PostsIn(Feed.recommendScroller);

        // The next page fails, until it is asked for again.
        using (Server.Switches.Add(new("/stream/recommend/list", Outcome.Fail)))
        {
            Until(() => !Feed.recommendScroller.loading);
            // Jumping to the end of the list makes it ask for its next page. A load still running
            // is waited for first, so that the failing request is the one for that page.
            Feed.recommendScroller.scroller.Position = Feed.recommendScroller.scroller.ScrollSize;
            Play("wait loadMoreStatus/retryButton");
            Assert.Equal(first, PostsIn(Feed.recommendScroller));
        }

        // The rule ended with the using block above, so this retry is answered and the list grows
        // beyond its first page.
        Play("tap loadMoreStatus/retryButton");
        Until(() => PostsIn(Feed.recommendScroller).Count > first.Count);

        // The heart goes back when the server refuses, and nothing else changes.
        Feed.recommendScroller.scroller.Position = 0;
        var post = PostDataManager.Instance.GetData(first[0])!;
        // Noted before the tap, so that the count can be compared with what it was and not with a
        // fixed number.
        var likes = post.starCount;
        using (Server.Switches.Add(new("/stream/star", Outcome.Code)))
        {
            Play("tap PostCellView[1]/likeToogle\nwait toast\nwait 0.7\npicture feed-refused");
        }

        Assert.Equal((0, likes), (post.isStar, post.starCount));
        // The data being right does not prove that the picture is, so the sprite that the heart
        // shows is compared as well.
        var heart = SceneObject.First<PostLikeToggle>()!;
        Assert.Same(heart.unlikedSprite, heart.image.Sprite);
    }

    [Fact]
    public void A_post_that_has_gone_leaves_every_list()
    {
        // Published before the feed opens, so that the newest list already holds the post when it
        // is deleted from the own page. It is the account's one post there, hence the
        // UserEmptyCell afterwards.
        var own = Publish(Me, "Mine");
        OpenFeed();
        Play("tap NewestTab\nwait text Mine\ntap information\nwait PostCellView\ndrag 540 1600 by 0 700");
        Play("tap PostCellView[1]/shareButton\ntap bottomBtns4\ntap PopupDialog2Buttons/button2\nwait UserEmptyCell");
        Play("tap square\nwait PostCellView\nwait gone text Mine");
        Assert.DoesNotContain(own, PostsIn(Feed.newestScroller));

        // Its author deletes it while it is being looked at.
        var other = PostsIn(Feed.newestScroller)[0];
        // Changed straight in the database, so the app still shows the post. It learns of the loss
        // from the answer to the like below, and must then drop the row.
        Server.Backend.Db.Write(sql => sql.Run("UPDATE post SET status = 0 WHERE id = ?1", other));
        Play("tap PostCellView[1]/likeToogle");
        Until(() => !PostsIn(Feed.newestScroller).Contains(other));
    }

    [Fact]
    public void A_picture_that_was_seen_is_there_at_once()
    {
        OpenFeed();
        var scroller = Feed.recommendScroller.scroller;
        foreach (var row in (int[])[0, 1, 2])
        {
            // Each row is brought into view and its picture awaited, so that the pictures of rows
            // 0, 1 and 2 have been loaded once.
            scroller.Position = scroller.StartOf(row);
            Until(() => IsThere(row));
        }

        // Far enough down that rows 0 to 2 lose their cells, which the null check below confirms.
        // Without that, the pictures might merely have stayed on the screen.
        scroller.Position = scroller.StartOf(6);
        Frames(30);
        foreach (var row in (int[])[2, 1, 0])
        {
            Assert.Null(scroller.CellAt(row));
            scroller.Position = scroller.StartOf(row);
            // Two frames are given and nothing is polled, so a picture that had to be fetched
            // again would most likely come too late.
            Frames(2);
            Assert.True(IsThere(row));
        }

        // False for a row without a cell as well as for a cell whose picture has not come yet.
        bool IsThere(int row) => scroller.CellAt(row) is PostCellView cell && cell.texture.Texture;
    }

    [Fact]
    public void Posts_that_come_go_and_grow_above_do_not_move_what_is_read()
    {
        OpenFeed();
        var list = Feed.recommendScroller;
        Until(() => !list.loading);
        var (read, above) = (list.dataList[3], list.dataList[1]);
        // 200 into row 3, so that the reader is in the middle of a post and not at its edge.
        list.scroller.Position = list.scroller.StartOf(3) + 200;
        Frames();
        var place = Place();

        // Row 3 moves to 2 with the removal and to 4 with the two insertions at the top. The row
        // at index 1, one of the new ones, then grows by 300. The list must shift its position to
        // make up for all this.
        list.RemoveScrollViewData(above);
        list.AddOrInsertScrollViewData(new(above.data, above.cellSize), 0);
        list.AddOrInsertScrollViewData(new(above.data, above.cellSize), 0);
        list.RefreshInPlace();
        list.SetCellViewSize(1, above.cellSize + 300);
        Frames();
        Assert.Equal(4, list.dataList.IndexOf(read));
        Assert.Equal(place, Place(), 0.1f);

        // Finds the row by its entry each time, because its index goes from 3 to 4 between the two
        // calls.
        float Place() => list.scroller.CellAt(list.dataList.IndexOf(read))!.Node.Position.Y;
    }

    [Fact]
    public void Scrolling_past_a_film_allocates_nothing()
    {
        OpenFeed();
        Play("wait videoDisplay\nwait 1");
        Until(() => !Feed.recommendScroller.loading);
        var scroller = Feed.recommendScroller.scroller;
        var way = 0f;

        // Once the last pictures have come.
        Until(() => AllocatedOver(30, Scroll) == 0);

        // Positions run 5, 10 and so on to 95, then 0 again: after way = 19 comes 20 % 20 = 0. The
        // film at the top is thus passed back and forth without going far.
        void Scroll() => scroller.Position = 5 * (way = (way + 1) % 20);
    }
}
