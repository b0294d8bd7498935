using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Creation;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_ACCEPT_FREEDOMSHOOT_INVITATION_REQUEST)]
[ProtoDeserialization(typeof(BaseResp),
    LumoMsgType.ReplyCreationInvitationReq, LumoMsgType.ReplyCreationInvitationResp)]
public class FreedomShootAcceptInvitationCommand()
    : RequestCommand<ReplyCreationInvitationReq, BaseResp>(
        LumoNotification.RECEIVE_ACCEPT_FREEDOMSHOOT_INVITATION_RESPONSE)
{
    protected override void Deliver(BaseResp reply, BaseResp result, ulong ack) => Post(ack, result, reply);
}
