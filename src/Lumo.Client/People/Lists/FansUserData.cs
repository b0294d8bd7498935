using Lumo.App.Data;

namespace Lumo;

/// <summary>One person in the server's lists of followers, friends and found people.</summary>
public class FansUserData : ListedUserData
{
    public int role;
    public string createTime = "", updateTime = "";
    public int friendshipLevel, friendshipScore, friendsCount, friendApplyStatus;

    /// <summary>The id of the relation: the cursor of the lists of followers.</summary>
    public int followId;

    public override UserDataForUpdate ToUpdate()
    {
        var update = base.ToUpdate();
        update.friendshipLevel = friendshipLevel;
        update.friendshipScore = friendshipScore;
        update.friendApplyStatus = friendApplyStatus;
        update.friendsCount = friendsCount;
        return update;
    }
}
