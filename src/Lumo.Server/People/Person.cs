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

    /// <summary>A profile.</summary>
    public object AsUser() => new Profile(this);

    /// <summary>The author inside a post, comment or notice.</summary>
    public object AsPart() => new Part(this);

    /// <summary>A row of a list of people.</summary>
    public object AsRow(long followId = 0) => new Row(this, followId);

    /// <summary>What all three have.</summary>
    class Shape(Person person)
    {
        public long Id => Person.Id;
        public string Name => Person.Name;
        public int Gender => Person.Gender;
        public string Birthday => Person.Birthday;
        public string Intro => Person.Intro;
        public string Email => Person.Email;
        public string Avatar => Person.Avatar;
        public string Cover => Person.Cover;
        public string Area => Person.Area;
        public int StreamCount => Person.StreamCount;
        public int FollowerCount => Person.FollowerCount;
        public int FollowingCount => Person.FollowingCount;
        public int FriendsCount => Person.FriendsCount;
        public int IsFollowing => Person.IsFollowing;
        public OnlineStatus OnlineStatus => Person.OnlineStatus;
        public int FriendshipLevel => Person.FriendshipLevel;
        public int FriendApplyStatus => Person.IsFriend ? 2 : Person.IsAsked ? 1 : 0;
        public long BlockId => Person.BlockId;
        public int UserBlockStatus => Person.UserBlockStatus;

        protected Person Person { get; } = person;
    }

    sealed class Profile(Person person) : Shape(person)
    {
        public string Uid => Person.Uid;
        public Role Role => Person.Role;
        public string CreateTime => Person.CreateTime;
        public string UpdateTime => Person.UpdateTime;
        public bool CanInvite => Person.CanInvite;
    }

    sealed class Part(Person person) : Shape(person)
    {
        public int CanInvite => Person.CanInvite ? 1 : 0;
        public int FriendshipScore => Person.FriendshipScore;
        public int FriendStatus => Person.IsFriend ? 1 : 0;
        public bool InBlockList => Person.BlockId > 0;
    }

    sealed class Row(Person person, long followId) : Shape(person)
    {
        public Role Role => Person.Role;
        public string CreateTime => Person.CreateTime;
        public string UpdateTime => Person.UpdateTime;
        public int FriendshipScore => Person.FriendshipScore;
        public long FriendId => Person.IsFriend ? Person.Id : 0;
        public long FollowId => followId;
    }
}
