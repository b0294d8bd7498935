using Com.Orvin.Protobuf.Creation;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.App;

// The room to which the user invites friends, or has been invited.
public partial class RoomManager
{
    const float ToastSeconds = 2;

    /// <summary>How many fit into a shoot among friends. The server says it with the list of friends.</summary>
    public static int MULTIPLE_FRIENDS_UPPER_LIMIT { get; set; } = MULTIPLE_UPPER_LIMIT;

    public static FreedomShootInviteController RoomFreedomShootInviteController { get; } = new();

    /// <summary>From the first invitation on, which is before the user enters it.</summary>
    public LumoRoomMultipleFriend? FreedomShootRoom { get; set; }

    /// <summary>
    /// Asks a friend to come. The first one makes the room, in place of the one in which the user has shot alone.
    /// </summary>
    /// <returns>None when that failed, which the user is told.</returns>
    public async Task<CreationInvitationResp?> InviteToShoot(long friend)
    {
        if (FreedomShootRoom == null && !await OpenForFriends())
        {
            UIDialogManager.Instance.Toast(LumoFreedomShootMessage.PoorNetwork, ToastSeconds);
            return null;
        }

        return await LumoNetworkManager.Instance.FreedomShootInviteFriend(friend, FreedomShootRoom!.roomName);
    }

    static LumoRoomMultipleFriend FriendRoom(RoomData data) => Instance.FreedomShootRoom = new();

    async Task<bool> OpenForFriends()
    {
        var (network, alone) = (LumoNetworkManager.Instance, ActiveRoom);
        if (IsLocal && !await alone!.MasterLeaveForAnotherRoom()) return false;

        var data = new RoomData
        {
            maxPlayerLimit = (byte)MULTIPLE_FRIENDS_UPPER_LIMIT,
            roomName = network.CreateFreedomShootRoomName(RoomMode.multiple_friend)
        };
        var room = (LumoRoomMultipleFriend)CreateRoom(RoomMode.multiple_friend, data)!;
        (room.roomStatus, room.LockRoom, room.IsActive) = (FreedomShootRoomStatus.CREATION, true, true);
        await RoomPlayerLoader.Init(room);
        if (!await network.CreateOrJoinFreedomShootRoom(data.maxPlayerLimit, data.roomName))
        {
            await room.GiveUp();
            return false;
        }

        CharacterManager.Instance.GetController().OrNull()?.OnlineStatus.ReportOnlineStatus(OnlineStatus.Status.Busy).Forget();
        return true;
    }
}
