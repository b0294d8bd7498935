/*
 * Sends the requests that read or change the user's relations to others, one request per method,
 * with no relation cached here. A friend request runs from SendFriendRequest through the other
 * user's GetFriendRequests to ProcessFriendRequest. AsDone calls report a bool, AsText calls hand
 * over text to parse, and the toast modifiers differ from call to call, so check the chain before
 * showing an error of your own.
 */
using Lumo.App.Data;
using Lumo.App.Notice;
using static Lumo.ApiRequest;

namespace Lumo;

// Follows, blocks, friends and teams. A last id of -1 asks for the first page.
public partial class HttpManager
{
    /// <summary>The data is the relation afterwards: 0 not followed, 1 followed, 2 both ways.</summary>
    public Task<ResultWithCodeAndData<int>> Follow(long userId) =>
        Post("/user/follow/do", ("userId", userId)).ToastCodeAndError().AsInteger();

    /// <summary>
    /// The answer is read as an integer just as in Follow, so one handler can take both results.
    /// </summary>
    public Task<ResultWithCodeAndData<int>> CancelFollow(long userId) =>
        Post("/user/follow/cancel", ("userId", userId)).ToastCodeAndError().AsInteger();

    /// <summary>
    /// The ids travel as one comma-joined field, so 7 and 9 become "7,9" and an empty array becomes
    /// an empty string. A null array throws at the call itself, before there is a task. An entry
    /// that comes without a status keeps FollowData's -1.
    /// </summary>
    public Task<ResultWithCodeAndData<List<FollowData>>> GetFollowStatus(long[] userIds) =>
        Post("/user/follow/status", ("userIdList", string.Join(',', userIds)))
            .ToastCodeAndError().AsRecord<List<FollowData>>();

    public Task<ResultWithCodeAndData<string>> GetFollowList(string userId, long lastId) =>
        Get("/user/followings", ("userId", userId), ("lastId", EmptyIfFirst(lastId))).ToastRefusal().AsText();

    /// <summary>
    /// This list is fetched by Post, while followings and followers use Get with the same two
    /// fields.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> GetEachOtherList(string userId, long lastId) =>
        Post("/user/follow/each-other", ("userId", userId), ("lastId", EmptyIfFirst(lastId))).AsText();

    /// <summary>
    /// Has no toast modifier, unlike GetFollowList, which carries ToastRefusal.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> GetFansList(string userId, long lastId) =>
        Get("/user/followers", ("userId", userId), ("lastId", EmptyIfFirst(lastId))).AsText();

    public Task<ResultWithCodeAndData<string>> GetUserAboutList() => Post("/about/list").AsText();

    /// <summary>
    /// Sends the block alone; no CancelFollow or CancelFriend is sent along with it.
    /// </summary>
    public Task<ResultWithCodeAndData<bool>> BlockUser(long blockUserId) =>
        Post("/user/block", ("blockUserId", blockUserId)).AsDone();

    public Task<ResultWithCodeAndData<bool>> CancelBlockUser(long blockUserId) =>
        Post("/user/block/cancel", ("blockUserId", blockUserId)).AsDone();

    /// <summary>
    /// The bound is 1, so both 0 and -1 lie below it and count as no cursor.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> GetBlackList(long lastId) =>
        Post("/user/block/list", ("lastId", AtLeast(1, lastId))).AsText();

    /// <summary>
    /// Posts to "friend/add" directly, apart from the apply and accept steps of SendFriendRequest
    /// and ProcessFriendRequest.
    /// </summary>
    public Task<ResultWithCodeAndData<bool>> AddFriend(long friendUserId) =>
        Post("friend/add", ("userId", friendUserId)).AsDone();

    public Task<ResultWithCodeAndData<bool>> CancelFriend(long friendUserId) =>
        Post("friend/remove", ("userId", friendUserId)).ToastConnectionError().AsDone();

    /// <summary>With the code "A1207" the data is the JSON of a <see cref="FriendStatusVo"/>.</summary>
    public Task<ResultWithCodeAndData<string>> SendFriendRequest(long targetUserId) =>
        Post("/friend/apply", ("targetUserId", targetUserId)).AsEnvelopeKeepingData();

    /// <inheritdoc cref="SendFriendRequest"/>
    public Task<ResultWithCodeAndData<string>> CancelFriendRequest(long targetUserId) =>
        Post("/friend/apply/cancel", ("targetUserId", targetUserId)).AsEnvelopeKeepingData();

    /// <summary>
    /// The flag only picks the path, and the body is the same either way. applyId identifies the
    /// request, not the user, whereas CancelFriendRequest takes a user id.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> ProcessFriendRequest(long applyId, bool accept) =>
        Post(accept ? "/friend/apply/accept" : "/friend/apply/reject", ("applyId", applyId)).Once().AsEnvelopeText();

    public Task<ResultWithCodeAndData<string>> GetFriendRequests(long lastId = -1) =>
        Post("/friend/applies", ("lastId", UnlessFirst(lastId))).AsEnvelopeText();

    /// <summary>A user's friends with their presence.</summary>
    public Task<ResultWithCodeAndData<string>> GetFriendList(long userId, long lastId) =>
        Post("/user/online-status/friends", ("userId", userId), ("lastId", EmptyIfFirst(lastId))).AsText();

    /// <summary>The signed-in user's friends; pages count from 0.</summary>
    public Task<ResultWithCodeAndData<string>> GetFriendList(int page) =>
        Post("/friend/list", ("offset", page)).AsText();

    /// <summary>
    /// The ids go as a JSON array inside one text field, such as "[7,9]", not comma-joined as in
    /// GetFollowStatus; the two forms are not interchangeable.
    /// </summary>
    public Task<ResultWithCodeAndData<List<FriendshipData>>> QueryFriendship(List<long> friendUserIds) =>
        Post("friend/query-friendship", ("userIdListString", JsonText.Write(friendUserIds)))
            .ToastConnectionError().AsEnvelope<List<FriendshipData>>();

    /// <param name="targetId">Who is invited.</param>
    /// <param name="teamId">0 or less has the server make a team.</param>
    public Task<ResultWithCodeAndData<bool>> SendTeamInvite(long targetId, long teamId) =>
        Post("team/invite", ("targetUserId", targetId), ("teamId", AtLeast(1, teamId))).AsDone();

    /// <summary>1 accepts, 2 refuses, 3 ignores.</summary>
    public Task<ResultWithCodeAndData<bool>> ChooseInviteResult(int value, long inviteId) =>
        Post("team/msg/result", ("msgId", inviteId), ("result", value)).AsDone();

    /// <summary>
    /// The team comes first and the member second, the reverse of SendTeamInvite; both are longs,
    /// so the compiler won't catch a swap.
    /// </summary>
    public Task<ResultWithCodeAndData<bool>> KickTeamMamber(long teamId, long id) =>
        Post("team/kick", ("teamId", teamId), ("userId", id)).AsDone();

    /// <summary>
    /// Only the team is named in the fields. The id is sent as given, without the AtLeast bound of
    /// SendTeamInvite, so pass a real team's id.
    /// </summary>
    public Task<ResultWithCodeAndData<bool>> LeftTeam(long teamId) => Post("team/leave", ("teamId", teamId)).AsDone();
}
