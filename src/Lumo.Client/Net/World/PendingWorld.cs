using Com.Orvin.Protobuf.World;
using Lumo.App;
using Lumo.App.UI;

namespace Lumo;

/// <summary>
/// Calls from the world connection into classes that do not exist yet. Each goes when its class comes.
/// </summary>
static class PendingWorld
{
    static PendingWorld() => Loop.OnReset(() => (MapId, InWorldRoom) = (0, false));

    /// <summary>For `WorldManager.MapId`.</summary>
    public static ulong MapId { get; set; }

    /// <summary>For `WorldManager.MapName`.</summary>
    public static string MapName => "None";

    /// <summary>For `RoomManager.IsWorld`.</summary>
    public static bool InWorldRoom { get; set; }

    /// <summary>For the room client's test whether it is in a room.</summary>
    public static bool InServiceRoom => false;

    /// <summary>For `playerInteractionRoleType` of the own avatar's interaction controller being receiver.</summary>
    public static bool OwnAvatarIsReceiver => false;

    /// <summary>For the own user id being a key of `StatefulMultiManager.MembersTeams`.</summary>
    public static bool OwnAvatarHoldsHands => false;

    /// <summary>For `LumoCharaCon.GetSimplePosition` of the own avatar.</summary>
    public static string OwnSimplePosition => "[0, 0]";

    public static void InitWorld() => Missing("WorldManager.Init");

    public static void AskReconnectWorld() => Missing("WorldManager.AskReconnectWorld");

    public static void RegisterMatchArea(ulong elementId, UserElementStatus status) =>
        Missing($"WorldManager.RegisterMatchArea({elementId}, {status})");

    /// <summary>For the `ack` of `WorldManager.GetActionByEventID`; 0 for an unknown event.</summary>
    public static ulong AckOfAction(ulong eventId) => 0;

    /// <summary>The modules whose commands call this must then require that proxy.</summary>
    public static void Rebuild(UserWorldInfo? world) => Missing($"RebuildWorldProxy.ParseData(room {world?.RoomId})");

    /// <summary>For `RoomManager.ClearAllRooms`.</summary>
    public static Task ClearAllRooms() => Task.CompletedTask;

    public static void QuitVanishedWorld() => Missing("LumoRoom.QuitRoom(roomDisappear)");

    public static void QuitUnreachableWorld() => Missing("LumoRoom.QuitRoom(socketError)");

    /// <summary>A world room "WorldInvite" for 4, without `backToThis`, that prepares with both arguments.</summary>
    public static Task<bool> EnterInvitedWorld(GetMapInfoProxy.MapData? mapData, AcceptInvitationReq request)
    {
        Missing("RoomManager.CreateAndEnterRoom");
        return Task.FromResult(false);
    }

    /// <summary>For a reliable event of the room client.</summary>
    public static void RaiseRoomEvent(byte code, string json, ReceiverGroup receivers) => Missing("RoomClient");

    public static void UpdatePlayerProperties(string key, string value) =>
        Missing($"LumoNetworkManager.UpdatePlayerProperties({key}, {value})");

    /// <summary>For `VideoRecorder.StopRecording`.</summary>
    public static Task StopRecording() => Task.CompletedTask;

    public static void CancelOwnInteraction() => Missing("CancelInteraction");

    /// <summary>Gives the own avatar's look-at its default target again and turns the solver on.</summary>
    public static void RestoreOwnLookAt() => Missing("The look-at of the own avatar");

    /// <summary>Without bypassing the interpolation.</summary>
    public static void PlaceAvatar(long userId, Vector3 position) => Missing("CharacterMovementController.SetPosition");

    static void Missing(string what) => EngineLog.Info($"Not available: {what}");
}
