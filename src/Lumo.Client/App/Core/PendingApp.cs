namespace Lumo;

/// <summary>
/// Calls from the application root into classes that do not exist yet. Each goes when its class comes.
/// </summary>
static class PendingApp
{
    /// <summary>For `TempDataManager.Init`.</summary>
    public static void InitSeenPosts()
    {
    }

    /// <summary>For `LumoFaceCapture.ReleaseFaceTracker`.</summary>
    public static void ReleaseFaceTracker()
    {
    }
}
