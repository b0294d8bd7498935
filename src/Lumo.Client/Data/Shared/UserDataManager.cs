using Com.Orvin.Protobuf.World;

namespace Lumo.App.Data;

public class UserDataManager : SharedRecordCache<UserDataManager, UserDataSingleInstanced>
{
    /// <summary>
    /// Merges into the user's record, which is made when it is new. None for an update without an id.
    /// </summary>
    public UserDataSingleInstanced? UpdateData(UserDataForUpdate? update)
    {
        if (update is not { id: >= 0 }) return null;
        var user = GetData(update.id) ?? (dict[update.id] = new(update.id));
        user.UpdateData(update);
        return user;
    }

    protected override void ForgetViewer(UserDataSingleInstanced record) => record.UpdateData(new()
    {
        isFollowing = 0,
        canInvite = 0,
        friendshipLevel = 0,
        friendshipScore = 0,
        friendStatus = FriendStatus.Disabled,
        friendApplyStatus = 0,
        blockId = 0,
        userBlockStatus = 0,
    });
}
