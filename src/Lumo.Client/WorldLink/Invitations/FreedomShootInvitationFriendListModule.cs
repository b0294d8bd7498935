namespace Lumo.App;

/// <summary>Asks for a page of the friends who can be invited to a shoot.</summary>
[RequireCommand(typeof(FreedomShootInvitationFriendListCommand))]
public class FreedomShootInvitationFriendListModule() : NetWorkModule(
    LumoNotification.SEND_FREEDOMSHOOT_INVITATIONFRIENDLIST_REQUEST,
    LumoNotification.RECEIVE_FREEDOMSHOOT_INVITATIONFRIENDLIST_RESPONSE);
