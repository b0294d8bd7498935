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

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    static RoomManager Rooms => RoomManager.Instance;

    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    /// <summary>The user has invited friends too, and nobody has come: two may invite each other at the same moment.</summary>
    static LumoRoomMultipleFriend? EmptyRoom =>
        Rooms.FreedomShootRoom is { roomStatus: FreedomShootRoomStatus.CREATION } room
        && Network.GetAllPlayerUserIdInRoom().All(id => id == CharacterManager.OwnId) ? room : null;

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
        countdown = push.CountdownDuration,
    });

    Task RefuseInvite() => Network.FreedomShootAcceptInvite(push.InvitationId, InvitationAcceptStatus.Refuse);

    async Task ClickToReceiveTheInvitation()
    {
        if (Rooms.IsWithOthers && EmptyRoom == null)
        {
            Rooms.ToastRoomException();
            return;
        }

        var mayLeave = Rooms.InRoom || await UnsavedEdits.MayLeave(
            LumoFreedomShootMessage.LeaveForFreeShooting, LumoFreedomShootMessage.DoYouWantToSaveTheChanges,
            LumoLocalMessage.Cancel, LumoLocalMessage.DoNotSave, LumoLocalMessage.Save);
        if (mayLeave) await Dialogs.WhileLoading(AcceptInvite());
    }

    /// <summary>The user leaves only for an invitation that still holds.</summary>
    async Task AcceptInvite()
    {
        if (!await Network.FreedomShootAcceptInvite(push.InvitationId, InvitationAcceptStatus.Accept)) return;

        if (EmptyRoom is { } own) await own.GiveUp();
        var left = Rooms.ActiveRoom;
        var entered = false;
        try
        {
            NewWork.Want();
            if (left?.RoomStepMachine is { } steps) await steps.EndStep();
            if (left != null && !await left.LeaveForAnotherRoom()) return;
            var room = new RoomData
            {
                roomName = push.RoomId, maxPlayerLimit = (byte)RoomManager.MULTIPLE_FRIENDS_UPPER_LIMIT
            };
            entered = await Rooms.CreateAndEnterRoom(
                RoomMode.multiple_friend, room, null, room, static () => { }, static () => { }, static () => { });
        }
        finally
        {
            if (!entered)
            {
                Dialogs.CloseMapLoadingDialog(true);
                Dialogs.Toast(LumoFreedomShootMessage.TheInvitationHasExpired, ToastSeconds);

                // Nothing is left there to come back to.
                left?.RoomStepMachine?.QuitStateMachineToExit();
            }
        }

        if (entered) Rooms.ActiveRoom?.LockRoom = true;
    }
}
