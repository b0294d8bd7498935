using Lumo.App;
using Lumo.App.Data;
using Lumo.Character;

namespace Lumo.Client.Tests;

public class FriendBadgeTests : WardrobeTest
{
    [Fact]
    public void A_room_learns_how_close_its_people_are()
    {
        var me = SignIn();
        var (friend, _) = Server.Switches.SignIn(Ben, "Ben", DefaultAvatar);
        Server.Backend.Db.Write(sql => Server.Backend.Friendships.Begin(sql, me, friend));
        TestAvatars.Put(friend);
        CharacterBubbleManager.Instance.ShowName(friend, "Ben");
        var badge = SceneObject.First<CharacterNameSticker>()!.friendShipLevel;
        Assert.Equal("", badge.Text);

        Finish(RoomManager.GetRoomFriendship(friend));
        Assert.Equal(Currency.GetFriendshipLevelSprite(1), badge.Text);
    }
}
