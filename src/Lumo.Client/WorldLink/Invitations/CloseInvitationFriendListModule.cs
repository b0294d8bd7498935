namespace Lumo.App;

/// <summary>Tells that the list of friends to invite is no longer shown.</summary>
[RequireCommand(typeof(CloseInvitationFriendListCommand))]
public class CloseInvitationFriendListModule() : NetWorkModule(
    LumoNotification.SEND_WORLD_CLOSE_INVITATIONFRIENDLIST_REQUEST,
    LumoNotification.RECEIVE_WORLD_CLOSE_INVITATIONFRIENDLIST_RESPONSE);
