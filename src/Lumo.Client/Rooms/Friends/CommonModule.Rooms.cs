namespace Lumo.App;

[RequireCommand(typeof(FreedomShootInvitationPushCommand))]
[RequireCommand(typeof(FreedomShootAcceptInvitationPushCommand))]
public partial class CommonModule;
