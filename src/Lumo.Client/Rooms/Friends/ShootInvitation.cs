using Com.Orvin.Protobuf.Creation;
using Com.Orvin.Protobuf.World;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.App;

/// <summary>A friend's invitation to shoot together, with the way there.</summary>
sealed class ShootInvitation(CreationInvitationPushReq push)
{
    const float ToastSeconds = 2;

    /// <summary>What becomes of changes of the avatar that are not saved yet.</summary>
    internal static string[] Question =>
    [
        LumoFreedomShootMessage.LeaveForFreeShooting, LumoFreedomShootMessage.DoYouWantToSaveTheChanges,
        LumoLocalMessage.Cancel, LumoLocalMessage.DoNotSave, LumoLocalMessage.Save
    ];

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    public void Show() => UINotificationManager.Instance.CreateFreedomShootNotification2Button(new()
    {
        notiType = UINotificationType.TwoButton,
        isAvatar = true,
        picture = push.InviterAvatar,
        title = push.InviterName,
        content = Locale.GetText(LocaleKey.FreedomShootInvitationPushCommand_OnResponse_notiData_content),
        agreeText = Locale.GetText(LocaleKey.FreedomShootInvitationPushCommand_OnResponse_notiData_agreeText),
        agreeCallback = () => Follow().Forget(),
        disagreeText = Locale.GetText(LocaleKey.FreedomShootInvitationPushCommand_OnResponse_notiData_disagreeText),
        disagreeCallback = () => RefuseInvite().Forget(),
        countdown = push.CountdownDuration,
    });

    /// <summary>Who stays after all says so, or the friend would wait.</summary>
    async Task Follow()
    {
        if (!await Departure.To(Question, () => Dialogs.WhileLoading(AcceptInvite()))) await RefuseInvite();
    }

    Task RefuseInvite() => Network.FreedomShootAcceptInvite(push.InvitationId, InvitationAcceptStatus.Refuse);

    /// <summary>The user leaves only for an invitation that still holds, and for a room that can be reached.</summary>
    async Task<bool> AcceptInvite()
    {
        if (!await Network.ConnectToLumoServer())
        {
            Dialogs.Toast(LumoFreedomShootMessage.PoorNetwork, ToastSeconds);
            return false;
        }

        if (!await Network.FreedomShootAcceptInvite(push.InvitationId, InvitationAcceptStatus.Accept)) return false;
        if (await RoomManager.Instance.GoToOthers(RoomMode.multiple_friend, push.RoomId)) return true;
        Dialogs.Toast(LumoFreedomShootMessage.TheInvitationHasExpired, ToastSeconds);
        return false;
    }
}
