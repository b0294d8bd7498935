namespace Lumo;

/// <summary>Calls from the drafts into classes that do not exist yet. Each goes when its class comes.</summary>
static class PendingDrafts
{
    /// <summary>For `RoomManager.ProduceStatus.ShootType`: the value of this name, else `DEFAULT`.</summary>
    public static void SetShootType(string? name) => EngineLog.Info($"Nothing keeps the shoot type \"{name}\" yet.");
}
