namespace Lumo.App;

/// <summary>Invites a friend into the world.</summary>
[RequireCommand(typeof(InvitationCommand))]
public class InvitationModule()
    : NetWorkModule(LumoNotification.SEND_WORLD_INVITATION_REQUEST, LumoNotification.RECEIVE_WORLD_INVITATION_RESPONSE);
