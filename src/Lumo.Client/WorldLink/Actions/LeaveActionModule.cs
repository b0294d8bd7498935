namespace Lumo.App;

/// <summary>Leaves a running action or a team.</summary>
[RequireCommand(typeof(LeaveActionCommand))]
public class LeaveActionModule()
    : NetWorkModule(LumoNotification.SEND_LeaveAction_REQUEST, LumoNotification.RECEIVE_LeaveAction_RESPONSE);
