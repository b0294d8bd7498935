using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Im;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_IMMESSAGESTATUS_REQUEST)]
[ProtoDeserialization(typeof(BaseResp), LumoMsgType.ImMsgInputStatusReq, LumoMsgType.ImMsgInputStatusResp)]
public class ImMsgStatusCommand()
    : RequestCommand<ImMsgInputStatusReq, BaseResp>(LumoNotification.RECEIVE_IMMESSAGESTATUS_RESPONSE);
