using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_PLAYERMOVE_REQUEST)]
[ProtoDeserialization(typeof(BaseResp), LumoMsgType.MoveReq, LumoMsgType.MoveResp)]
public class PlayerMoveCommand() : RequestCommand<MoveReq, BaseResp>(null);
