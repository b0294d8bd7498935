namespace Lumo;

/// <summary>Calls from the stage into classes that do not exist yet. Each goes when its class comes.</summary>
static class PendingStage
{
    /// <summary>For `ProduceEffectParticle.ClearEffect`.</summary>
    public static void ClearParticles()
    {
    }

    /// <summary>
    /// For switching `LumoPhysics.UsePhysics` off. What it answers puts that flag back, and then the one of each
    /// avatar's movement controller.
    /// </summary>
    public static Action SuspendPhysics() => static () => { };

    /// <summary>For putting the players of the room of `RoomManager` on `UIDefaultResources.multiPoints`.</summary>
    public static void PlaceRoomPlayers()
    {
    }
}
