using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_WORLD_INVITATIONFRIENDLIST_REQUEST)]
[ProtoDeserialization(typeof(InvitationFriendListResp),
    LumoMsgType.InvitationFriendListReq, LumoMsgType.InvitationFriendListResp)]
public class InvitationFriendListCommand()
    : RequestCommand<InvitationFriendListReq, InvitationFriendListResp>(
        LumoNotification.RECEIVE_WORLD_INVITATIONFRIENDLIST_RESPONSE);
