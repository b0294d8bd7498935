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

    /// <summary>Nobody has come yet. Two may invite each other at the same moment.</summary>
    bool WaitsForFriends => FreedomShootRoom is { roomStatus: FreedomShootRoomStatus.CREATION }
        && Network.GetAllPlayerUserIdInRoom().TrueForAll(id => id == CharacterManager.OwnId);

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

    /// <summary>Alone; or, for who leads a team, in a room of friends into which the others follow.</summary>
    public async Task<bool> EnterToShoot()
    {
        var network = LumoNetworkManager.Instance;
        if (network.teamMambers.Count == 0 || network.IsLedByTeam) return await CreateAndEnterRoom(RoomMode.local, new());

        ProduceStatusController.Instance.M_ProduceType = new(true, ProduceMode.shortvideo, 15);
        if (await UIDialogManager.Instance.WhileLoading(OpenForFriends())) return await EnterFriendRoom();
        UIDialogManager.Instance.Toast(LumoFreedomShootMessage.PoorNetwork, ToastSeconds);
        return false;
    }

    /// <summary>The room that the user has opened. When it cannot be entered it is given up.</summary>
    public async Task<bool> EnterFriendRoom()
    {
        var (dialogs, room) = (UIDialogManager.Instance, FreedomShootRoom!);
        if (LumoNetworkManager.Instance.InServiceRoom && await EnterRoom(room, null, null, () => dialogs.ShowMapLoadingDialog(),
            () => dialogs.CloseMapLoadingDialog(true), () => dialogs.CloseMapLoadingDialog(true)))
        {
            room.roomStatus = FreedomShootRoomStatus.ENTERED;
            return true;
        }

        await room.GiveUp();
        return false;
    }

    /// <summary>
    /// Leads the user into a room of others, who wait there. Where the user is stays as it is until they have let the user in;
    /// then nobody comes back to it.
    /// </summary>
    public async Task<bool> GoToOthers(RoomMode mode, string name)
    {
        var (left, entered) = (ActiveRoom, false);
        var data = new RoomData { roomName = name, maxPlayerLimit = (byte)MULTIPLE_FRIENDS_UPPER_LIMIT };
        if (CreateRoom(mode, data) is not ServiceRoom room || !await room.Join()) return false;
        try
        {
            // What was on for a film must not let the others hear the user before they meet.
            ProduceStatusController.Instance.UseMicrophone = false;
            await EndWork();
            if (left != null) await left.LeaveForAnotherRoom();
            entered = await EnterRoom(room, null, data, static () => { }, static () => { }, static () => { });
            return entered;
        }
        finally
        {
            if (!entered)
            {
                UIDialogManager.Instance.CloseMapLoadingDialog(true);
                left?.RoomStepMachine?.QuitStateMachineToExit();
            }
        }
    }

    static LumoRoomMultipleFriend FriendRoom(RoomData data) => Instance.FreedomShootRoom = new();

    async Task<bool> OpenForFriends()
    {
        var (network, alone) = (LumoNetworkManager.Instance, ActiveRoom);

        // Only with the service's time is the name another one than that of an earlier room, where friends may have stayed.
        if (!await network.ConnectToLumoServer()) return false;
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
