namespace Lumo.App;

/// <summary>Asks for a page of the friends who can be invited into the world.</summary>
[RequireCommand(typeof(InvitationFriendListCommand))]
public class InvitationFriendListModule() : NetWorkModule(
    LumoNotification.SEND_WORLD_INVITATIONFRIENDLIST_REQUEST,
    LumoNotification.RECEIVE_WORLD_INVITATIONFRIENDLIST_RESPONSE);
