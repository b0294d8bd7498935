namespace Lumo.App;

/// <summary>What has been added to the user's belongings.</summary>
[RequireCommand(typeof(PlayerResourceChangePushCommand))]
public class PlayerResourceModule : ControllerModule;
