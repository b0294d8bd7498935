namespace Lumo.App;

/// <summary>Invites a friend to a shoot.</summary>
[RequireCommand(typeof(FreedomShootInvitationCommand))]
public class FreedomShootInvitationModule() : NetWorkModule(
    LumoNotification.SEND_FREEDOMSHOOT_INVITATION_REQUEST,
    LumoNotification.RECEIVE_FREEDOMSHOOT_INVITATION_RESPONSE);
