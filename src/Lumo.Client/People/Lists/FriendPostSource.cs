using Lumo.App.Data;

namespace Lumo;

/// <summary>The signed-in user's friends, whoever the list is opened for. Its pages are numbered from 0.</summary>
public class FriendPostSource : UserListSource
{
    protected override Task<ResultWithCodeAndData<string>> Fetch(long lastId) =>
        HttpManager.Instance.GetFriendList(lastId < 0 ? 0 : page);

    /// <summary>Any number says that a page came before.</summary>
    protected override long CursorOf(FansFeedData row) => 1;

    protected override UserDataForUpdate UpdateOf(FansUserData record) => new()
    {
        id = record.friendId,
        name = record.name,
        intro = record.intro,
        avatar = record.avatar,
        friendshipLevel = record.friendshipLevel,
        friendshipScore = record.friendshipScore,
        friendsCount = record.friendsCount,
        friendApplyStatus = record.friendApplyStatus,
        isFollowing = record.isFollowing,
    };
}
