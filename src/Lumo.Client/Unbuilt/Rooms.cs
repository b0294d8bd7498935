using Com.Orvin.Protobuf.World;
using Lumo.App;

namespace Lumo.Unbuilt;

/// <summary>The rooms in which people meet or shoot, their steps, and the client of the room service.</summary>
static class Rooms
{
    /// <summary>For the room client's test whether it is in a room.</summary>
    public static bool InServiceRoom => false;

    /// <summary>For `RoomManager.CreateAndEnterRoom`: a world room "EnterWorld" for 4, with `backToThis`.</summary>
    public static Task EnterWorldRoom() => Refuse();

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

    /// <summary>For emptying `PlayerLoadMediator.beLoadedPlayer`.</summary>
    public static void ForgetLoadingPlayers()
    {
    }

    /// <summary>For a reliable event of the room client.</summary>
    public static void RaiseRoomEvent(byte code, string json, ReceiverGroup receivers) => Missing.Note("RoomClient");

    /// <summary>For `LumoNetworkManager.UpdatePlayerProperties`, which needs the room client.</summary>
    public static void UpdatePlayerProperties(string key, string value) =>
        Missing.Note($"LumoNetworkManager.UpdatePlayerProperties({key}, {value})");

    static Task Refuse()
    {
        Missing.TellUser();
        return Task.CompletedTask;
    }
}
