namespace Lumo.App.Data;

/// <summary>A user's whole profile. The members about relations are those towards the signed-in user.</summary>
[Serializable]
public class UserInformation
{
    public long id;
    public int role;

    /// <summary>Empty until onboarding has set it.</summary>
    public string name = "";

    public int gender;
    public string birthday = "", intro = "", email = "";

    /// <summary>Addresses of the head picture and of the half-body picture.</summary>
    public string avatar = "", cover = "";

    public string area = "";
    public int streamCount, followerCount, followingCount;
    public string createTime = "", updateTime = "";
    public int isFollowing;

    /// <summary>The public id that the profile shows.</summary>
    public string? uid;

    public int onlineStatus;
    public bool canInvite;
    public int friendsCount, friendshipLevel, friendApplyStatus;
    public long blockId;
    public int userBlockStatus;
}
