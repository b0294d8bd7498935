namespace Lumo.App;

/// <summary>Answers an invitation into the world.</summary>
[RequireCommand(typeof(AcceptInvitationCommand))]
[RequireProxy(typeof(ActionStatusPushProxy))]
[RequireProxy(typeof(RebuildWorldProxy))]
[RequireProxy(typeof(RoomElementInfoChangeProxy))]
public class AcceptInvitationModule() : NetWorkModule(
    LumoNotification.SEND_ACCEPT_WORLD_INVITATION_REQUEST,
    LumoNotification.RECEIVE_ACCEPT_WORLD_INVITATION_RESPONSE);
