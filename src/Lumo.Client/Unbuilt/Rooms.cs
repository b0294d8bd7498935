using Com.Orvin.Protobuf.World;
using Lumo.App;

namespace Lumo.Unbuilt;

/// <summary>The rooms in which people meet or shoot, their steps, and the client of the room service.</summary>
static class Rooms
{
    /// <summary>For the room client's test whether it is in a room.</summary>
    public static bool InServiceRoom => false;

    /// <summary>For `TeamManager.teamId`.</summary>
    public static long TeamId => -1;

    /// <summary>For a reliable event of the room client.</summary>
    public static void RaiseRoomEvent(byte code, string json, ReceiverGroup receivers) => Missing.Note("RoomClient");

    /// <summary>For `LumoNetworkManager.UpdatePlayerProperties`, which needs the room client.</summary>
    public static void UpdatePlayerProperties(string key, string value) =>
        Missing.Note($"LumoNetworkManager.UpdatePlayerProperties({key}, {value})");
}
