using Lumo.App.Data;

namespace Lumo;

/// <summary>One person in the server's lists of followers, friends and found people.</summary>
public class FansUserData
{
    public int id, role;
    public string name = "", birthday = "", intro = "", email = "", avatar = "", cover = "", area = "";
    public string createTime = "", updateTime = "";
    public int gender, streamCount, followerCount, followingCount, isFollowing, onlineStatus;
    public int friendshipLevel, friendshipScore, friendsCount, friendApplyStatus;

    /// <summary>The id of the relation: the cursor of the lists of followers.</summary>
    public int followId;

    /// <summary>In the list of friends, the id of the person.</summary>
    public int friendId;

    public UserDataForUpdate ToUpdate() => new()
    {
        id = id,
        name = name,
        birthday = birthday,
        intro = intro,
        email = email,
        avatar = avatar,
        cover = cover,
        area = area,
        gender = gender,
        streamCount = streamCount,
        followerCount = followerCount,
        followingCount = followingCount,
        isFollowing = isFollowing,
        onlineStatus = onlineStatus,
        friendshipLevel = friendshipLevel,
        friendshipScore = friendshipScore,
        friendApplyStatus = friendApplyStatus,
    };
}
