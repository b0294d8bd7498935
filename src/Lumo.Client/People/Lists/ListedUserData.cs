using Lumo.App.Data;

namespace Lumo;

/// <summary>What every list of people says of one of them, spelt as the server spells it.</summary>
public abstract class ListedUserData
{
    public int id;
    public string name = "", birthday = "", intro = "", email = "", avatar = "", cover = "", area = "";
    public int gender, streamCount, followerCount, followingCount, isFollowing, onlineStatus;
    public int userBlockStatus = -1;

    public virtual UserDataForUpdate ToUpdate() => new()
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
        userBlockStatus = userBlockStatus,
    };
}
