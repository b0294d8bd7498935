namespace Lumo.App;

/// <summary>Reports where the own avatar is. Nobody waits for the reply.</summary>
[RequireCommand(typeof(PlayerMoveCommand))]
public class PlayerMoveModule() : NetWorkModule(LumoNotification.SEND_PLAYERMOVE_REQUEST);
