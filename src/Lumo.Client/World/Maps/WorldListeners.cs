using Lumo.Character;

namespace Lumo.App.Produce;

/// <summary>All that hears the server's pushes about a map and its people, for the stay in the world.</summary>
static class WorldListeners
{
    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    /// <summary>Again at each map: after a lost link or a sign-in nothing listens any more.</summary>
    public static void Load()
    {
        Network.RegisterSocketListener<WorldPlayerModule>();
        Network.RegisterSocketListener<WorldElementModule>();
        Network.RegisterSocketListener<WorldImModule>();
        Network.RegisterSocketListener<WorldActionModule>();
        Network.RegisterSocketListener<WorldRewardModule>();
        Network.RegisterSocketListener<WorldModule>();
        Network.RegisterSocketListener<PlayerResourceModule>();
        StatefulMultiManager.Instance.RegisterObservers();
    }

    public static void Unload()
    {
        Network.UnLoadSocketListener<WorldPlayerModule>();
        Network.UnLoadSocketListener<WorldElementModule>();
        Network.UnLoadSocketListener<WorldImModule>();
        Network.UnLoadSocketListener<WorldActionModule>();
        Network.UnLoadSocketListener<WorldRewardModule>();
        Network.UnLoadSocketListener<WorldModule>();
        Network.UnLoadSocketListener<PlayerResourceModule>();
    }
}
