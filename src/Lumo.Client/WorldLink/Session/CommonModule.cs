namespace Lumo.App;

/// <summary>The pushes that are handled for as long as the user is signed in, inside a world or not.</summary>
[RequireCommand(typeof(CommonPushCommand))]
public partial class CommonModule : ControllerModule;
