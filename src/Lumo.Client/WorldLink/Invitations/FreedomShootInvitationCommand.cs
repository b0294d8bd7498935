using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Creation;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_FREEDOMSHOOT_INVITATION_REQUEST)]
[ProtoDeserialization(typeof(CreationInvitationResp),
    LumoMsgType.CreationInvitationReq, LumoMsgType.CreationInvitationResp)]
public class FreedomShootInvitationCommand()
    : RequestCommand<CreationInvitationReq, CreationInvitationResp>(
        LumoNotification.RECEIVE_FREEDOMSHOOT_INVITATION_RESPONSE)
{
    public override void Execute(Notification notification)
    {
        var request = notification.Body as CreationInvitationReq;
        DebugTool.D($"请求的参数 [{request?.InviteeId},{request?.RoomId}]");
        AddRequest(request);
    }
}
