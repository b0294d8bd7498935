namespace Lumo.App;

[RequireCommand(typeof(InvitationPushCommand))]
[RequireCommand(typeof(AcceptInvitationPushCommand))]
[RequireCommand(typeof(FriendStatusChangePushCommand))]
[RequireCommand(typeof(FriendOnlineStatusChangedPushCommand))]
public partial class CommonModule;
