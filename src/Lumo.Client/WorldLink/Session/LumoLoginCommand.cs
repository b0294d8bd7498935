using Com.Orvin.Protobuf.Common;
using Lumo.App.Net.TCP;

namespace Lumo.App;

[ReceiveNoti(LumoNotification.SEND_LOGIN_REQUEST)]
[ProtoDeserialization(typeof(LoginResp), LumoMsgType.LoginReq, LumoMsgType.LoginResp)]
public class LumoLoginCommand() : RequestCommand<LoginReq, LoginResp>(LumoNotification.RECEIVE_LOGIN_RESPONSE)
{
    public override void Execute(Notification notification) =>
        AddRequest(new LoginReq { Token = notification.Body as string ?? "" });

    /// <summary>A sign-out meanwhile has taken the proxy away, and nobody waits for the reply.</summary>
    protected override void Deliver(LoginResp reply, BaseResp result, ulong ack) =>
        appFacade.RetrieveProxy<LumoLoginProxy>()?.ParseData(reply, ack);
}
