namespace Lumo.App;

/// <summary>Reports where the members of a team are. Nobody waits for the reply.</summary>
[RequireCommand(typeof(StateSyncActionCommand))]
public class StateSyncActionModule() : NetWorkModule(LumoNotification.SEND_STATESYNCACTION_REQUEST);
