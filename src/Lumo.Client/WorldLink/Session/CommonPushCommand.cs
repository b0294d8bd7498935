using Com.Orvin.Protobuf.Common;
using Lumo.App.Net.TCP;
using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>A sentence from the server for the user.</summary>
[ReceiveNoti(LumoNotification.RECEIVE_COMMON_PUSH)]
[ProtoDeserialization(typeof(CommonPushReq), LumoMsgType.None, LumoMsgType.CommonPushReq)]
public class CommonPushCommand : PushCommand<CommonPushReq>
{
    protected override void OnPush(CommonPushReq push, ulong seq)
    {
        if (push.Resp is { Desc: not "" }) UIDialogManager.Instance.Toast(push.Resp.Desc);
        else EngineLog.Warn("A message of the world server came without a text.");
    }
}
