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

    readonly float _until = (float)Clock.Real + push.CountdownDuration;

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    static RoomManager Rooms => RoomManager.Instance;

    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    /// <summary>The user has invited friends too, and nobody has come: two may invite each other at the same moment.</summary>
    static LumoRoomMultipleFriend? EmptyRoom =>
        Rooms.FreedomShootRoom is { roomStatus: FreedomShootRoomStatus.CREATION } room
        && Network.GetAllPlayerUserIdInRoom().All(id => id == CharacterManager.OwnId) ? room : null;

    /// <summary>Asks what becomes of changes of the avatar that are not saved yet.</summary>
    internal static async Task<bool> MayLeave() => Rooms.InRoom || await UnsavedEdits.MayLeave(
        LumoFreedomShootMessage.LeaveForFreeShooting, LumoFreedomShootMessage.DoYouWantToSaveTheChanges,
        LumoLocalMessage.Cancel, LumoLocalMessage.DoNotSave, LumoLocalMessage.Save);

    public void Show() => UINotificationManager.Instance.CreateFreedomShootNotification2Button(new()
    {
        notiType = UINotificationType.TwoButton,
        isAvatar = true,
        picture = push.InviterAvatar,
        title = push.InviterName,
        content = Locale.GetText(LocaleKey.FreedomShootInvitationPushCommand_OnResponse_notiData_content),
        agreeText = Locale.GetText(LocaleKey.FreedomShootInvitationPushCommand_OnResponse_notiData_agreeText),
        agreeCallback = () => ClickToReceiveTheInvitation().Forget(),
        disagreeText = Locale.GetText(LocaleKey.FreedomShootInvitationPushCommand_OnResponse_notiData_disagreeText),
        disagreeCallback = () => RefuseInvite().Forget(),
        countdown = _until - (float)Clock.Real,
    });

    Task RefuseInvite() => Network.FreedomShootAcceptInvite(push.InvitationId, InvitationAcceptStatus.Refuse);

    async Task ClickToReceiveTheInvitation()
    {
        if (Rooms.IsWithOthers && EmptyRoom == null)
        {
            Rooms.ToastRoomException();
            return;
        }

        if (await MayLeave()) await Dialogs.WhileLoading(AcceptInvite());
        else if (Clock.Real < _until) Show();
    }

    /// <summary>The user leaves only for an invitation that still holds, and for a room that can be reached.</summary>
    async Task AcceptInvite()
    {
        if (!await Network.ConnectToLumoServer())
        {
            Dialogs.Toast(LumoFreedomShootMessage.PoorNetwork, ToastSeconds);
            return;
        }

        if (!await Network.FreedomShootAcceptInvite(push.InvitationId, InvitationAcceptStatus.Accept)) return;

        if (EmptyRoom is { } own) await own.GiveUp();
        if (!await Rooms.GoToOthers(RoomMode.multiple_friend, push.RoomId))
            Dialogs.Toast(LumoFreedomShootMessage.TheInvitationHasExpired, ToastSeconds);
    }
}
