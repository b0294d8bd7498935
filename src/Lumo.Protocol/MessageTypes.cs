using System.Collections.Frozen;
using Com.Orvin.Protobuf.Common;
using Google.Protobuf.Reflection;
using static Com.Orvin.Protobuf.Common.LumoMsgType;

namespace Lumo.Protocol;

/// <summary>What the schema does not say about a message type: who sends it and what answers it.</summary>
public static class MessageTypes
{
    static readonly FrozenDictionary<LumoMsgType, string> Names = CommonReflection.Descriptor
        .FindTypeByName<EnumDescriptor>(nameof(LumoMsgType)).Values
        .ToFrozenDictionary(value => (LumoMsgType)value.Number, value => value.Name);

    /// <summary>"LOGIN_REQ"; the number, for a type that the schema does not know.</summary>
    public static string SchemaName(this LumoMsgType type) => Names.GetValueOrDefault(type) ?? type.ToString();

    public static bool IsPush(this LumoMsgType type) =>
        Names.TryGetValue(type, out var name) && name.EndsWith("_PUSH_REQ", StringComparison.Ordinal);

    /// <summary>The type that answers a request; none for what is not a client's request.</summary>
    public static LumoMsgType? ReplyType(this LumoMsgType request) => request switch
    {
        CloseInvitationFriendListReq => request,
        LumoMsgType.HeartBeatReq or LumoMsgType.LoginReq or EnterMapReq or ClickActionReq
            or PayForActionReq or GetMapInfoReq or GetUserWorldInfoReq or ImSendMsgReq or InvitationReq
            or AcceptInvitationReq or InvitationFriendListReq or CreationInvitationReq
            or CreationFriendListReq => request + 1,
        _ => (request + 1).IsBareResult() ? request + 1 : null,
    };

    /// <summary>
    /// Whether a reply's whole payload is a <see cref="BaseResp"/>. Other replies begin as a <see
    /// cref="TemplateResp"/>.
    /// </summary>
    public static bool IsBareResult(this LumoMsgType reply) =>
        reply is MoveResp or ActionStatusPushServerResp or StateSyncActionResp or LeaveActionResp
            or ElementInteractResp or ImMsgInputStatusResp or ExitWorldResp or PlayerPoseResp or FaceCaptureResp
            or UserConfigResp or UpdateElementViewStatusResp or ReplyCreationInvitationResp;

    /// <summary>The type with which a client acknowledges a push; none where it sends nothing.</summary>
    public static LumoMsgType? AcknowledgementType(this LumoMsgType push) => push switch
    {
        ImMsgPushReq => ImMsgPushResp,
        PlayerListChangePushReq or ActionMemberChangePushReq or RoomElementInfoChangePushReq
            or ElementInteractRewardPushReq or MapInfoChangePushReq
            or MapElementInfoChangePushReq or MapOfflinePushReq or UserConfigPushReq
            or FriendShipRewardPushReq => LumoMsgType.BasePushResp,
        _ => null,
    };
}
