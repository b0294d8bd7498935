using Com.Orvin.Protobuf.Creation;
using Com.Orvin.Protobuf.Im;
using Com.Orvin.Protobuf.World;
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.NativeServices;

namespace Lumo;

// Invitations into a world or a shoot, and the world's chat.
public partial class LumoNetworkManager
{
    /// <summary>The last line to which no answer came. The same again has the same number, and is not said twice.</summary>
    (string Line, ulong Number) _unanswered;

    /// <summary>
    /// A page, from 1. A refusal comes back too, so look at its result. None outside a map or offline.
    /// </summary>
    public async Task<InvitationFriendListResp?> InvitationFriendList(int page)
    {
        if (WorldManager.Instance.MapId == 0) return null;

        var reply = await SendRequest<InvitationFriendListModule>(new InvitationFriendListReq { PageNo = (uint)page });
        return reply.data as InvitationFriendListResp;
    }

    /// <summary>As <see cref="InvitationFriendList"/>, but it needs no map.</summary>
    public async Task<InvitationFriendListResp?> FreedomShootInvitationFriendList(int page)
    {
        var reply = await SendRequest<FreedomShootInvitationFriendListModule>(
            new CreationFriendListReq { PageNo = (uint)page });
        DebugTool.D($"获取的好友列表信息 {reply.data}", null, DebugTool.Type.DullGreen);
        return reply.data as InvitationFriendListResp;
    }

    public async Task<bool> CloseInvitationFriendList() =>
        (await SendRequest<CloseInvitationFriendListModule>(new CloseInvitationFriendListReq())).success;

    public async Task<InvitationResp?> InviteFriend(long userId)
    {
        var reply = await SendRequest<InvitationModule>(new InvitationReq { InviteeId = userId });
        Trace(reply, $"Invite Sent >> {userId} [{reply.code}, {reply.error}]");
        return SucceededOrToast(reply) ? reply.data as InvitationResp : null;
    }

    public async Task<CreationInvitationResp?> FreedomShootInviteFriend(long userId, string roomId)
    {
        var reply = await SendRequest<FreedomShootInvitationModule>(
            new CreationInvitationReq { InviteeId = userId, RoomId = roomId });
        Trace(reply, $"Invite Sent >> [{userId},{roomId}] [{reply.code}, {reply.error}]");
        return SucceededOrToast(reply) ? reply.data as CreationInvitationResp : null;
    }

    /// <summary>An acceptance is sent by the world room, once it has loaded <paramref name="mapData"/>.</summary>
    public Task<bool> AcceptInvite(long invitationId, InvitationAcceptStatus status, GetMapInfoProxy.MapData? mapData)
    {
        var request = new AcceptInvitationReq { InvitationId = invitationId, Status = status };
        return UIDialogManager.Instance.WhileLoading(
            status == InvitationAcceptStatus.Accept ? FollowInvitation(mapData, request) : Decline(request));
    }

    public async Task<bool> FreedomShootAcceptInvite(long invitationId, InvitationAcceptStatus status)
    {
        await WaitForLogin();
        var reply = await SendRequest<FreedomShootAcceptInvitationModule>(
            new ReplyCreationInvitationReq { InvitationId = invitationId, Status = status });
        TraceAnswer(reply, invitationId, status);
        if (!reply.success) DebugTool.D(reply.error ?? "");
        return status == InvitationAcceptStatus.Refuse ? reply.success : SucceededOrToast(reply);
    }

    /// <summary>Tells the others that the user begins or stops typing.</summary>
    public void ImPrepareSpeak(ImMsgInputStatus status) =>
        SendRequest<ImMsgStatusModule>(new ImMsgInputStatusReq { Status = status }).Forget();

    /// <param name="groupId">A chat point's group; 0 is the whole room.</param>
    public async Task<bool> ImSpeak(string message, ulong groupId)
    {
        var line = _unanswered;
        if (line.Line != message) line = (message, (ulong)Random.Shared.NextInt64(1, long.MaxValue));
        _unanswered = default;
        var reply = await SendRequest<ImSendMsgModule>(
            new ImSendMsgReq { Content = message, GroupId = groupId, Number = line.Number });
        if (!SucceededOrToast(reply))
        {
            _unanswered = line;
            return false;
        }

        LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.WORLD_MESSAGE_SEND,
            "environment", () => ChatEnvironment(groupId),
            "map_xy", () => $"{WorldManager.Instance.MapName}, {OwnSimplePosition()}");
        return true;
    }

    static string ChatEnvironment(ulong groupId)
    {
        if (OwnAvatarHoldsHands()) return "拉手队列";
        return groupId == 0 ? "默认" : "聊天点";
    }

    private static partial string? OwnSimplePosition();

    /// <summary>The world room loads the map, and accepts then.</summary>
    private static partial Task<bool> EnterInvitedWorld(GetMapInfoProxy.MapData? mapData, AcceptInvitationReq request);

    private static partial bool OwnAvatarHoldsHands();

    static async Task<bool> FollowInvitation(GetMapInfoProxy.MapData? mapData, AcceptInvitationReq request)
    {
        if (!await EnterInvitedWorld(mapData, request)) return false;

        UINotificationManager.Instance.RemoveAllInvites();
        return true;
    }

    /// <summary>Whoever stays where they are need not hear that the invitation has expired meanwhile.</summary>
    async Task<bool> Decline(AcceptInvitationReq request)
    {
        var reply = await SendRequest<AcceptInvitationModule>(request);
        TraceAnswer(reply, request.InvitationId, request.Status);
        return reply.success;
    }

    void TraceAnswer(ResultWithCodeAndData<object> reply, long invitationId, InvitationAcceptStatus status) =>
        Trace(reply, $"Invite {status} >> {invitationId} [{reply.code}, {reply.error}]");
}
