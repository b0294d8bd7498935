/*
 * Ties the click request notification to its message types and response notification;
 * RequestCommand does the work, with ClickActionResp as the answer.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World.Action;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_CLICKACTION_REQUEST)]
[ProtoDeserialization(typeof(ClickActionResp), LumoMsgType.ClickActionReq, LumoMsgType.ClickActionResp)]
public class ClickActionCommand()
    : RequestCommand<ClickActionReq, ClickActionResp>(LumoNotification.RECEIVE_CLICKACTION_RESPONSE);
