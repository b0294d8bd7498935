using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_ACCEPT_WORLD_INVITATION_REQUEST)]
[ProtoDeserialization(typeof(EnterMapResp), LumoMsgType.AcceptInvitationReq, LumoMsgType.AcceptInvitationResp)]
public class AcceptInvitationCommand()
    : RequestCommand<AcceptInvitationReq, EnterMapResp>(LumoNotification.RECEIVE_ACCEPT_WORLD_INVITATION_RESPONSE)
{
    protected override void Deliver(EnterMapResp reply, BaseResp result, ulong ack)
    {
        if (result.Code == LumoNetCode.OK) Proxy<RebuildWorldProxy>().ParseData(reply.UserWorldInfo);
        Post(ack, result, reply);
    }
}
