using Com.Orvin.Protobuf.World;

namespace Lumo.App.Data;

/// <summary>Part of a user, as posts, comments and notices carry it. -1 and the empty text mean "not given".</summary>
public class UserDataForUpdate
{
    public long id = -1;
    public string name = "";
    public int gender = -1;
    public string birthday = "";

    /// <summary>Not given is null here: an empty text clears the introduction.</summary>
    public string? intro;

    public string email = "", avatar = "", cover = "", area = "";
    public int streamCount = -1, isFollowing = -1, followerCount = -1, followingCount = -1;
    public int onlineStatus = -1, canInvite = -1;
    public int friendshipScore = -1, friendshipLevel = -1, friendsCount = -1;
    public bool inBlockList;
    public int userBlockStatus = -1;
    public long blockId = -1;
    public FriendStatus? friendStatus;
    public int friendApplyStatus = -1;

    /// <summary>What a profile says of the user, without the relations to the signed-in one.</summary>
    public static UserDataForUpdate From(UserInformation profile) => new()
    {
        id = profile.id,
        name = profile.name,
        gender = profile.gender,
        birthday = profile.birthday,
        intro = profile.intro,
        email = profile.email,
        avatar = profile.avatar,
        cover = profile.cover,
        area = profile.area,
        streamCount = profile.streamCount,
        followerCount = profile.followerCount,
        followingCount = profile.followingCount,
        friendsCount = profile.friendsCount,
    };
}
