/*
 * Ties the payment request notification to its message types and response notification;
 * RequestCommand does the work, with PayForActionResp as the answer.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World.Action;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_PAYFORACTION_REQUEST)]
[ProtoDeserialization(typeof(PayForActionResp), LumoMsgType.PayForActionReq, LumoMsgType.PayForActionResp)]
public class PayForActionCommand()
    : RequestCommand<PayForActionReq, PayForActionResp>(LumoNotification.RECEIVE_PAYFORACTION_RESPONSE);
