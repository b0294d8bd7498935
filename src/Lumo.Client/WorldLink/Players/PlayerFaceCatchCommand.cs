using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_PLAYERFACECATCH_REQUEST)]
[ProtoDeserialization(typeof(BaseResp), LumoMsgType.FaceCaptureReq, LumoMsgType.FaceCaptureResp)]
public class PlayerFaceCatchCommand() : RequestCommand<FaceCaptureReq, BaseResp>(null);
