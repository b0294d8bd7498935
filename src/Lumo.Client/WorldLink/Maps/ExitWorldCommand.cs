using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_EXITWORLD_REQUEST)]
[ProtoDeserialization(typeof(BaseResp), LumoMsgType.ExitWorldReq, LumoMsgType.ExitWorldResp)]
public class ExitWorldCommand() : RequestCommand<ExitWorldReq, BaseResp>(LumoNotification.RECEIVE_EXITWORLD_RESPONSE);
