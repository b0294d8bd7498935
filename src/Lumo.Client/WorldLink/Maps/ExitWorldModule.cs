namespace Lumo.App;

/// <summary>Leaves the world.</summary>
[RequireCommand(typeof(ExitWorldCommand))]
public class ExitWorldModule()
    : NetWorkModule(LumoNotification.SEND_EXITWORLD_REQUEST, LumoNotification.RECEIVE_EXITWORLD_RESPONSE);
