using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Creation;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_FREEDOMSHOOT_INVITATIONFRIENDLIST_REQUEST)]
[ProtoDeserialization(typeof(InvitationFriendListResp),
    LumoMsgType.CreationFriendListReq, LumoMsgType.CreationFriendListResp)]
public class FreedomShootInvitationFriendListCommand()
    : RequestCommand<CreationFriendListReq, InvitationFriendListResp>(
        LumoNotification.RECEIVE_FREEDOMSHOOT_INVITATIONFRIENDLIST_RESPONSE);
