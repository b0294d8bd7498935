namespace Lumo.App;

/// <summary>Reports the captured face. Nobody waits for the reply.</summary>
[RequireCommand(typeof(PlayerFaceCatchCommand))]
public class PlayerFaceCatchModule() : NetWorkModule(LumoNotification.SEND_PLAYERFACECATCH_REQUEST);
