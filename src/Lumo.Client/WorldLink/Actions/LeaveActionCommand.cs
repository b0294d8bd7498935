/*
 * Ties the leave request notification to its message types and response notification; the answer
 * is a plain BaseResp.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World.Action;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_LeaveAction_REQUEST)]
[ProtoDeserialization(typeof(BaseResp), LumoMsgType.LeaveActionReq, LumoMsgType.LeaveActionResp)]
public class LeaveActionCommand()
    : RequestCommand<LeaveActionReq, BaseResp>(LumoNotification.RECEIVE_LeaveAction_RESPONSE);
