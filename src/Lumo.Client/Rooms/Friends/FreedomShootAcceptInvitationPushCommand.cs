using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Creation;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;
using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>A friend has answered the user's invitation to a shoot.</summary>
[ReceiveNoti(LumoNotification.RECEIVE_ACCEPT_FREEDOMSHOOT_INVITATION_PUSH)]
[ProtoDeserialization(
    typeof(ReplyCreationInvitationPushReq), LumoMsgType.None, LumoMsgType.ReplyCreationInvitationPushReq)]
public class FreedomShootAcceptInvitationPushCommand : PushCommand<ReplyCreationInvitationPushReq>
{
    const float ToastSeconds = 2;

    protected override void OnPush(ReplyCreationInvitationPushReq push, ulong seq)
    {
        // During a take nobody can come in any more.
        if (RoomManager.Instance.IsFriends && !LumoNetworkManager.Instance.IsOpenRoom) return;
        var text = push.Status switch
        {
            InvitationAcceptStatus.Accept => LocaleKey.FreedomShootAcceptInvitationPushCommand_OnResponse_Toast,
            InvitationAcceptStatus.Refuse => LocaleKey.FreedomShootAcceptInvitationPushCommand_OnResponse_Toast1,
            _ => null
        };
        if (text != null) UIDialogManager.Instance.Toast(Locale.GetText(text, push.InviteeName), ToastSeconds);
        SendNotification(LumoNotification.FREEDOMSHOOT_INVITATIONSTATUSCHANGE, push);
    }
}
