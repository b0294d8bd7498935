using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World.Action;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_STATESYNCACTION_REQUEST)]
[ProtoDeserialization(typeof(BaseResp), LumoMsgType.StateSyncActionReq, LumoMsgType.StateSyncActionResp)]
public class StateSyncActionCommand()
    : RequestCommand<StateSyncActionReq, BaseResp>(LumoNotification.RECEIVE_STATESYNCACTION_RESPONSE);
