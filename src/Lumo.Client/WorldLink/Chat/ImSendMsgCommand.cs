using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Im;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_IMMESSAGE_REQUEST)]
[ProtoDeserialization(typeof(ImSendMsgResp), LumoMsgType.ImSendMsgReq, LumoMsgType.ImSendMsgResp)]
public class ImSendMsgCommand()
    : RequestCommand<ImSendMsgReq, ImSendMsgResp>(LumoNotification.RECEIVE_IMMESSAGE_RESPONSE);
