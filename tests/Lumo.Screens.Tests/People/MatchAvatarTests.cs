/*
 * Drives a player card through following and unfollowing, first by direct calls, then by scripted
 * taps. The author of the first recommended post is also wrapped as a LumoPlayer, so one person is
 * held in two objects, whose followState and isFollowing must change together.
 */
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Produce;
using Lumo.App.User;

namespace Lumo.Client.Tests;

public class MatchAvatarTests : FeedTest
{
    [Fact]
    public void Somebody_met_in_a_room_can_be_followed_from_their_card()
    {
        OpenFeed();
        var author = PostDataManager.Instance.GetData(PostsIn(Feed.recommendScroller)[0])!.user;
        var player = new LumoPlayer(Finish(HttpManager.Instance.GetUserInfoById($"{author.id}")).data!);
        var card = Show("UICells/MatchAvatarPrefab").Get<MatchAvatarPrefab>()!;
        card.SetPlayerID(author.id);
        card.SetPlayerName(player.playerName!);

        // Of somebody who has left the room, nothing is known.
        Finish(card.SetPlayerFollow(player.followState));
        Assert.False(card.followButton.Object.Active);

        // Nothing but this registration differs between the two SetPlayerFollow calls, and the
        // taps below need the button it brings.
        RoomManager.Instance.RoomPlayerLoader.RegisterPlayer(player);
        Finish(card.SetPlayerFollow(player.followState));
        Assert.Equal(0, player.followState);

        // The second half of a double click does not ask whether to stop following.
        Play("double MatchAvatarPrefab/followButton 0.2\nwait 0.5\nwait gone PopupDialog2Buttons");
        Play("picture match-card");
        Assert.Equal((1, 1), (player.followState, author.isFollowing));
        // Stopping, unlike starting, has to be confirmed in a dialog.
        Play("tap cancelfollowButton\ntap PopupDialog2Buttons/button2\nwait MatchAvatarPrefab/followButton");
        Assert.Equal((0, 0), (player.followState, author.isFollowing));
    }
}
