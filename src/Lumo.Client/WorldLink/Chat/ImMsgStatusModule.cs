namespace Lumo.App;

/// <summary>Tells whether the user is typing.</summary>
[RequireCommand(typeof(ImMsgStatusCommand))]
public class ImMsgStatusModule()
    : NetWorkModule(LumoNotification.SEND_IMMESSAGESTATUS_REQUEST, LumoNotification.RECEIVE_IMMESSAGESTATUS_RESPONSE);
