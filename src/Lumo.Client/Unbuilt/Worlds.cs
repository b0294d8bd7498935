using Com.Orvin.Protobuf.World;

namespace Lumo.Unbuilt;

/// <summary>The shared worlds: their model, maps, elements and teams.</summary>
static class Worlds
{
    static Worlds() => Loop.OnReset(() => MapId = 0);

    /// <summary>For `WorldManager.MapId`.</summary>
    public static ulong MapId { get; set; }

    /// <summary>For `WorldManager.MapName`.</summary>
    public static string MapName => "None";

    /// <summary>For `TeamManager.teamId`.</summary>
    public static long TeamId => -1;

    /// <summary>For `WorldManager.Init`.</summary>
    public static void Init() => Missing.Note("WorldManager.Init");

    /// <summary>For `WorldManager.RegisterBlockUserMessage`, or `RemoveBlockUserMessage`.</summary>
    public static void ShowBlocked(long userId, bool blocked) => Missing.Note($"block {userId}: {blocked}");

    /// <summary>For `WorldManager.AskReconnectWorld`.</summary>
    public static void AskReconnectWorld() => Missing.Note("WorldManager.AskReconnectWorld");

    /// <summary>For `WorldManager.RegisterMatchArea`.</summary>
    public static void RegisterMatchArea(ulong elementId, UserElementStatus status) =>
        Missing.Note($"WorldManager.RegisterMatchArea({elementId}, {status})");

    /// <summary>For the `ack` of `WorldManager.GetActionByEventID`; 0 for an unknown event.</summary>
    public static ulong AckOfAction(ulong eventId) => 0;

    /// <summary>For `RebuildWorldProxy.ParseData`; the callers' modules must then require that proxy.</summary>
    public static void Rebuild(UserWorldInfo? world) =>
        Missing.Note($"RebuildWorldProxy.ParseData(room {world?.RoomId})");

    /// <summary>
    /// For adding to `MapElementComponent.OnInteractionBegin` and setting `firstPerson`, which never fails.
    /// </summary>
    public static bool OnInteractionBegin(ulong elementId, Action handler) =>
        Missing.Fail("MapElementComponent.OnInteractionBegin", elementId);

    /// <summary>For adding to `MapElementComponent.OnInteractionEnd`, which never fails.</summary>
    public static bool OnInteractionEnd(ulong elementId, Action handler) =>
        Missing.Fail("MapElementComponent.OnInteractionEnd", elementId);
}
