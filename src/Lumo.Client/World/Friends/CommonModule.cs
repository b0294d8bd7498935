namespace Lumo.App;

[RequireCommand(typeof(FriendStatusChangePushCommand))]
[RequireCommand(typeof(FriendOnlineStatusChangedPushCommand))]
public partial class CommonModule;
