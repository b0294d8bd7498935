using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_WORLD_INVITATION_REQUEST)]
[ProtoDeserialization(typeof(InvitationResp), LumoMsgType.InvitationReq, LumoMsgType.InvitationResp)]
public class InvitationCommand()
    : RequestCommand<InvitationReq, InvitationResp>(LumoNotification.RECEIVE_WORLD_INVITATION_RESPONSE);
