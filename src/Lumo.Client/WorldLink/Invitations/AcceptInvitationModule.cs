namespace Lumo.App;

/// <summary>Answers an invitation into the world.</summary>
[RequireCommand(typeof(AcceptInvitationCommand))]
public class AcceptInvitationModule() : NetWorkModule(
    LumoNotification.SEND_ACCEPT_WORLD_INVITATION_REQUEST,
    LumoNotification.RECEIVE_ACCEPT_WORLD_INVITATION_RESPONSE);
