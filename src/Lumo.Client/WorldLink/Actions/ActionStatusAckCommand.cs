/*
 * Answers an action status push by handing the data and ack number of a ResponseAck to AddAck.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World.Action;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_ACTIONSTATUS_ACK)]
[ProtoDeserialization(typeof(BaseResp), LumoMsgType.ActionStatusPushResp, LumoMsgType.ActionStatusPushServerResp)]
public class ActionStatusAckCommand()
    : RequestCommand<ActionStatusPushResp, BaseResp>(LumoNotification.RECEIVE_ACTIONSTATUS_ACK)
{
    public override void Execute(Notification notification)
    {
        // A body of another type, or one whose data is no ActionStatusPushResp, sends nothing.
        if (notification.Body is ResponseAck { data: ActionStatusPushResp answer } push)
        {
            AddAck(answer, push.ack, GetRequestCode(), sendReq: true);
        }
    }
}
