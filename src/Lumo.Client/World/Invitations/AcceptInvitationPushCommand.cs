using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;
using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>A friend has answered the user's invitation.</summary>
[ReceiveNoti(LumoNotification.RECEIVE_ACCEPT_WORLD_INVITATION_PUSH)]
[ProtoDeserialization(typeof(AcceptInvitationPushReq), LumoMsgType.None, LumoMsgType.AcceptInvitationPushReq)]
public class AcceptInvitationPushCommand : PushCommand<AcceptInvitationPushReq>
{
    const float ToastSeconds = 2;

    protected override void OnPush(AcceptInvitationPushReq push, ulong seq)
    {
        var text = push.Status switch
        {
            InvitationAcceptStatus.Accept => LocaleKey.AcceptInvitationPushCommand_OnResponse_Toast,
            InvitationAcceptStatus.Refuse => LocaleKey.AcceptInvitationPushCommand_OnResponse_Toast1,
            _ => null
        };
        if (text != null) UIDialogManager.Instance.Toast(Locale.GetText(text, push.InviteeName), ToastSeconds);
        SendNotification(LumoNotification.INVITATIONSTATUSCHANGE, push);
    }
}
