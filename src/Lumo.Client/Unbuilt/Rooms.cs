using Com.Orvin.Protobuf.World;
using Lumo.App;
using Lumo.App.Command;

namespace Lumo.Unbuilt;

/// <summary>The rooms in which people meet or shoot, their steps, and the client of the room service.</summary>
static class Rooms
{
    static Rooms() => Loop.OnReset(() => InWorldRoom = false);

    /// <summary>For `RoomManager.InRoom`.</summary>
    public static bool InRoom => false;

    /// <summary>For `RoomManager.IsWorld`.</summary>
    public static bool InWorldRoom { get; set; }

    /// <summary>For the room client's test whether it is in a room.</summary>
    public static bool InServiceRoom => false;

    /// <summary>For the own avatar not being in world mode, and `RoomManager` in no room or a matching one.</summary>
    public static bool AvatarIsFree => true;

    /// <summary>For `RoomManager` itself, as the answer of a command.</summary>
    public static LumoCommandResult Report() => LumoCommandResult.Of(Missing.Fail("RoomManager"));

    /// <summary>For `RoomManager.CreateAndEnterRoom`: a world room "EnterWorld" for 4, with `backToThis`.</summary>
    public static Task EnterWorldRoom() => Refuse();

    /// <summary>For `RoomManager.CreateAndEnterRoom`: a local room with default data.</summary>
    public static Task EnterLocalRoom() => Refuse();

    /// <summary>
    /// For `RoomManager.CreateAndEnterRoom`: a world room "WorldInvite" for 4, without `backToThis`, that prepares with
    /// both arguments.
    /// </summary>
    public static Task<bool> EnterInvitedWorld(GetMapInfoProxy.MapData? mapData, AcceptInvitationReq request)
    {
        Missing.Note("RoomManager.CreateAndEnterRoom");
        return Task.FromResult(false);
    }

    /// <summary>For `LumoRoom.QuitRoom` with `roomDisappear`.</summary>
    public static void QuitVanishedWorld() => Missing.Note("LumoRoom.QuitRoom(roomDisappear)");

    /// <summary>For `LumoRoom.QuitRoom` with `socketError`.</summary>
    public static void QuitUnreachableWorld() => Missing.Note("LumoRoom.QuitRoom(socketError)");

    /// <summary>For `LumoNetworkManager.QuitRoom` when in a room, then `WorldManager.Clear`.</summary>
    public static Task LeaveRoomAndWorld() => Task.CompletedTask;

    /// <summary>For `RoomManager.ClearAllRooms`.</summary>
    public static Task ClearAllRooms() => Task.CompletedTask;

    /// <summary>For setting `RoomManager.rootRoom` to none.</summary>
    public static void ForgetRootRoom()
    {
    }

    /// <summary>For emptying `PlayerLoadMediator.beLoadedPlayer`.</summary>
    public static void ForgetLoadingPlayers()
    {
    }

    /// <summary>For putting the players of the room of `RoomManager` on `UIDefaultResources.multiPoints`.</summary>
    public static void PlaceRoomPlayers()
    {
    }

    /// <summary>For a reliable event of the room client.</summary>
    public static void RaiseRoomEvent(byte code, string json, ReceiverGroup receivers) => Missing.Note("RoomClient");

    /// <summary>For `LumoNetworkManager.UpdatePlayerProperties`, which needs the room client.</summary>
    public static void UpdatePlayerProperties(string key, string value) =>
        Missing.Note($"LumoNetworkManager.UpdatePlayerProperties({key}, {value})");

    /// <summary>For `StepStateMachine.ToNextStates`, which never fails.</summary>
    public static bool ToNextStates(string panel) => Missing.Fail("StepStateMachine.ToNextStates", panel);

    /// <summary>For `StepStateMachine.ToLastStates` with an empty state name, not awaited, which never fails.</summary>
    public static bool ToLastStates(string panel) => Missing.Fail("StepStateMachine.ToLastStates", panel);

    static Task Refuse()
    {
        Missing.TellUser();
        return Task.CompletedTask;
    }
}
