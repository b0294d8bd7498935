using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_UserConfig_REQUEST)]
[ProtoDeserialization(typeof(BaseResp), LumoMsgType.UserConfigReq, LumoMsgType.UserConfigResp)]
public class UserConfigCommand()
    : RequestCommand<UserConfigReq, BaseResp>(LumoNotification.RECEIVE_UserConfig_RESPONSE);
