using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_PLAYERPOSE_REQUEST)]
[ProtoDeserialization(typeof(BaseResp), LumoMsgType.PlayerPoseReq, LumoMsgType.PlayerPoseResp)]
public class PlayerPoseCommand()
    : RequestCommand<PlayerPoseReq, BaseResp>(LumoNotification.RECEIVE_PLAYERPOSE_RESPONSE);
