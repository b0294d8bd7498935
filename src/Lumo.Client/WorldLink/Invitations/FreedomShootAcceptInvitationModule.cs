namespace Lumo.App;

/// <summary>Answers an invitation to a shoot.</summary>
[RequireCommand(typeof(FreedomShootAcceptInvitationCommand))]
public class FreedomShootAcceptInvitationModule() : NetWorkModule(
    LumoNotification.SEND_ACCEPT_FREEDOMSHOOT_INVITATION_REQUEST,
    LumoNotification.RECEIVE_ACCEPT_FREEDOMSHOOT_INVITATION_RESPONSE);
