using Lumo.App.Data;
using Lumo.App.Notice;
using Lumo.App.Panel;
using static Lumo.App.Data.FriendApplyStatus;

namespace Lumo;

/// <summary>
/// Asks for friendship, withdraws the request and ends the friendship. A refusal is told to the user, and the shared
/// records take the outcome to every view.
/// </summary>
public static class Friendships
{
    public static async Task Ask(long userId) =>
        Take(userId, await HttpManager.Instance.SendFriendRequest(userId), Requested);

    public static async Task Withdraw(long userId) =>
        Take(userId, await HttpManager.Instance.CancelFriendRequest(userId), None);

    /// <returns>Whether it has ended.</returns>
    public static async Task<bool> End(long userId)
    {
        var result = await HttpManager.Instance.CancelFriend(userId);
        if (result is not { Ok: true, data: true })
        {
            Tell(result.error);
            return false;
        }

        // The other may have ended it a moment before, and is not counted any more.
        var users = UserDataManager.Instance;
        var wasCounted = users.GetData(userId) is { friendshipLevel: > 0 } or { friendApplyStatus: Friends };
        users.UpdateData(new() { id = userId, friendApplyStatus = None, friendshipLevel = 0 });
        if (wasCounted && DataManager.Instance.userInfo is { } me)
        {
            var count = users.GetData(me.id)?.friendsCount ?? me.friendsCount;
            users.UpdateData(new() { id = me.id, friendsCount = Math.Max(count - 1, 0) });
        }

        return true;
    }

    /// <summary>Asks for friendship; after a question withdraws the request, or ends the friendship.</summary>
    /// <param name="question">The first key of the question about the request; four on stands that about the end.</param>
    /// <returns>Whether a friendship has ended.</returns>
    public static async Task<bool> Change(UserDataSingleInstanced person, string question)
    {
        const int AboutEnd = 4;
        var (user, dialogs) = (person.id, UIDialogManager.Instance);
        switch (person.friendApplyStatus)
        {
            case None:
                await Ask(user);
                return false;
            case Requested:
                if (await dialogs.Ask(question)) await Withdraw(user);
                return false;
            default:
                return await dialogs.Ask(question, AboutEnd) && await End(user);
        }
    }

    static void Take(long userId, ResultWithCodeAndData<string> result, int status)
    {
        if (result.Ok)
        {
            // Who asked at the same moment can be a friend before the answer comes.
            if (status == Requested && UserDataManager.Instance.GetData(userId)?.friendApplyStatus == Friends) return;
            UserDataManager.Instance.UpdateData(new() { id = userId, friendApplyStatus = status });
            return;
        }

        if (result.code == LumoNetCode.BlockedPair) Blocks.Learn(userId).Forget();
        if (result.code == LumoNetCode.RelationChanged)
        {
            if (string.IsNullOrEmpty(result.data)) return;
            var truth = JsonText.Read<FriendStatusVo>(result.data)!;
            UserDataManager.Instance.UpdateData(new()
            {
                id = userId,
                friendApplyStatus = truth.friendStatus != 0 ? Friends : None,
                friendshipLevel = truth.friendshipLevel,
            });
        }

        Tell(result.error);
    }

    static void Tell(string? error) => UIDialogManager.Instance.Toast(error, 2);
}
