using Lumo.App.Data;

namespace Lumo;

/// <summary>One person in the server's block list.</summary>
public class BlackListUserData
{
    public int id;
    public string name = "", birthday = "", intro = "", email = "", avatar = "", cover = "", area = "";
    public int gender, streamCount, followerCount, followingCount, isFollowing, onlineStatus;

    /// <summary>The id of the block itself: the cursor of the list.</summary>
    public int blockId;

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
        inBlockList = true,
    };
}
