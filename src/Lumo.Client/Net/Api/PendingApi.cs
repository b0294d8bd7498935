namespace Lumo;

/// <summary>
/// Calls from the server's operations into classes that do not exist yet. Each goes when its class comes.
/// </summary>
static class PendingApi
{
    /// <summary>For `TeamManager.teamId`.</summary>
    public static long TeamId => -1;
}
