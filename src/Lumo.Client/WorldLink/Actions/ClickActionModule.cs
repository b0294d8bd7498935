namespace Lumo.App;

/// <summary>Begins or ends an action.</summary>
[RequireCommand(typeof(ClickActionCommand))]
public class ClickActionModule()
    : NetWorkModule(LumoNotification.SEND_CLICKACTION_REQUEST, LumoNotification.RECEIVE_CLICKACTION_RESPONSE);
