namespace Lumo.Server.People;

/// <summary>An account as one asker sees it, and the three shapes in which the client reads that.</summary>
/// <param name="IsFollowing">0 not, 1 the asker follows, 2 both follow.</param>
/// <param name="UserBlockStatus">1 the asker blocks, 2 the asker is blocked, 3 both.</param>
/// <param name="IsInTeam">Or has been invited into one, and has not answered yet.</param>
internal sealed record Person(
    long Id, string Uid, Role Role, string Name, int Gender, string Birthday, string Intro, string Email, string Area,
    string Avatar, string Cover, string CreateTime, string UpdateTime, bool IsAsleep, bool IsErased,
    OnlineStatus OnlineStatus, int StreamCount, int FollowerCount, int FollowingCount, int FriendsCount,
    int IsFollowing, int FriendshipLevel, int FriendshipScore, bool IsAsked, long BlockId, int UserBlockStatus,
    bool IsInTeam)
{
    public bool IsFriend => FriendshipLevel > 0;
    public bool CanInvite => IsFriend && OnlineStatus == OnlineStatus.Online && !IsInTeam;

    int FriendApplyStatus => IsFriend ? 2 : IsAsked ? 1 : 0;

    /// <summary>A profile.</summary>
    public object AsUser() => new
    {
        Id,
        Role,
        Name,
        Gender,
        Birthday,
        Intro,
        Email,
        Avatar,
        Cover,
        Area,
        StreamCount,
        FollowerCount,
        FollowingCount,
        CreateTime,
        UpdateTime,
        IsFollowing,
        Uid,
        OnlineStatus,
        CanInvite,
        FriendsCount,
        FriendshipLevel,
        FriendApplyStatus,
        BlockId,
        UserBlockStatus,
    };

    /// <summary>The author inside a post, comment or notice.</summary>
    public object AsPart() => new
    {
        Id,
        Name,
        Gender,
        Birthday,
        Intro,
        Email,
        Avatar,
        Cover,
        Area,
        StreamCount,
        FollowerCount,
        FollowingCount,
        IsFollowing,
        OnlineStatus,
        CanInvite = CanInvite ? 1 : 0,
        FriendsCount,
        FriendshipLevel,
        FriendApplyStatus,
        BlockId,
        UserBlockStatus,
        FriendshipScore,
        FriendStatus = IsFriend ? 1 : 0,
        InBlockList = BlockId > 0,
    };

    /// <summary>A row of a list of people.</summary>
    public object AsRow(long followId = 0) => new
    {
        Id,
        Role,
        Name,
        Gender,
        Birthday,
        Intro,
        Email,
        Avatar,
        Cover,
        Area,
        StreamCount,
        FollowerCount,
        FollowingCount,
        CreateTime,
        UpdateTime,
        IsFollowing,
        followId,
        OnlineStatus,
        FriendshipLevel,
        FriendshipScore,
        FriendsCount,
        FriendId = IsFriend ? Id : 0,
        FriendApplyStatus,
        BlockId,
    };
}
