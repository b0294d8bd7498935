using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.NativeServices;

namespace Lumo;

/// <summary>
/// Follows people and ends it. The shared records of both take relation and counts to every view.
/// </summary>
public static class Relations
{
    const int Refused = -1;

    /// <summary>A refusal is told to the user.</summary>
    /// <param name="place">Where it was tapped, for analytics.</param>
    public static async Task Follow(long userId, string place) =>
        Take(userId, await HttpManager.Instance.Follow(userId), LumoAnalyticConsts.FEED_FOLLOW_COUNT, place);

    /// <inheritdoc cref="Follow"/>
    public static async Task Unfollow(long userId, string place) =>
        Take(userId, await HttpManager.Instance.CancelFollow(userId),
            LumoAnalyticConsts.FEED_CANCLEFOLLOW_COUNT, place);

    static void Take(long userId, ResultWithCodeAndData<int> result, string action, string place)
    {
        if (!result.Ok || result.data == Refused)
        {
            if (result.code == LumoNetCode.BlockedPair) Blocks.Learn(userId).Forget();
            UIDialogManager.Instance.Toast(result.error, 2);
            return;
        }

        LumoAnalyticService.Instance.LogEvent(action, place, () => "");
        var users = UserDataManager.Instance;
        var other = users.GetData(userId);
        var change = Math.Sign(result.data) - Math.Sign(other?.isFollowing ?? 0);
        users.UpdateData(new()
        {
            id = userId,
            isFollowing = result.data,
            followerCount = other == null ? -1 : Math.Max(other.followerCount + change, 0)
        });

        // The account's own record does not hear of earlier changes.
        if (DataManager.Instance.userInfo is not { } me) return;
        var count = users.GetData(me.id)?.followingCount ?? me.followingCount;
        users.UpdateData(new() { id = me.id, followingCount = Math.Max(count + change, 0) });
    }
}
