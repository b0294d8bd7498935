namespace Lumo.App;

/// <summary>What the user has earned with others, and from the things on the map.</summary>
[RequireCommand(typeof(ElementInteractRewardPushCommand))]
[RequireCommand(typeof(FriendshipRewardPushCommand))]
[RequireProxy(typeof(FriendshipChangeProxy))]
public class WorldRewardModule : ControllerModule;
