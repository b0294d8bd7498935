using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Google.Protobuf;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_WORLD_CLOSE_INVITATIONFRIENDLIST_REQUEST)]
[ProtoDeserialization(typeof(CloseInvitationFriendListReq),
    LumoMsgType.CloseInvitationFriendListReq, LumoMsgType.CloseInvitationFriendListReq)]
public class CloseInvitationFriendListCommand()
    : RequestCommand<CloseInvitationFriendListReq, InvitationFriendListResp>(
        LumoNotification.RECEIVE_WORLD_CLOSE_INVITATIONFRIENDLIST_RESPONSE)
{
    /// <summary>The reply is empty: that it has come is the success.</summary>
    public override void OnResponse(IMessage response, ulong ack, ulong seq) =>
        base.OnResponse(response as BaseResp ?? new BaseResp { Code = LumoNetCode.OK }, ack, seq);
}
