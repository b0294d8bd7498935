using Lumo.App.Data;
using Lumo.App.User;

namespace Lumo;

/// <summary>
/// Blocks people and ends it. The shared record takes the outcome to every view, also when the page on which it began
/// has been left meanwhile. The caller tells of a refusal.
/// </summary>
public static class Blocks
{
    public static async Task<ResultWithCodeAndData<bool>> Block(long userId)
    {
        var result = await HttpManager.Instance.BlockUser(userId);
        Take(result, Parted(userId, UserBlockStatus.Blocked));
        return result;
    }

    /// <summary>Restores nothing of what was between the two.</summary>
    public static async Task<ResultWithCodeAndData<bool>> Unblock(long userId)
    {
        var result = await HttpManager.Instance.CancelBlockUser(userId);
        Take(result, new() { id = userId, userBlockStatus = (int)(StatusOf(userId) & ~UserBlockStatus.Blocked) });
        return result;
    }

    /// <summary>The server has refused something for a block that was not known here. The profile tells whose it is.</summary>
    public static async Task Learn(long userId)
    {
        if ((await HttpManager.Instance.GetUserInfoById($"{userId}")).data is not { } profile) return;
        UserDataManager.Instance.UpdateData(Parted(userId, (UserBlockStatus)profile.userBlockStatus));
        OwnPage.Stale = true;
    }

    public static UserBlockStatus StatusOf(long userId) =>
        (UserBlockStatus)(UserDataManager.Instance.GetData(userId)?.userBlockStatus ?? 0);

    /// <summary>A block ends all that was between the two.</summary>
    static UserDataForUpdate Parted(long userId, UserBlockStatus block) => new()
    {
        id = userId,
        userBlockStatus = (int)(StatusOf(userId) | block),
        isFollowing = 0,
        friendApplyStatus = FriendApplyStatus.None,
        friendshipLevel = 0,
    };

    static void Take(ResultWithCodeAndData<bool> result, UserDataForUpdate outcome)
    {
        if (result is not { Ok: true, data: true }) return;
        UserDataManager.Instance.UpdateData(outcome);
        OwnPage.Stale = true;
    }
}
