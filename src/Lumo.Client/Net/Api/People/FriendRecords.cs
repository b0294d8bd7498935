namespace Lumo.App.Notice;

public class FriendshipData
{
    public long selfUserId, userId;
    public int friendshipLevel;
}

/// <summary>The true relation, which comes with the refusal "A1207" of a friend request.</summary>
public class FriendStatusVo
{
    public int friendStatus, friendshipLevel;
}
