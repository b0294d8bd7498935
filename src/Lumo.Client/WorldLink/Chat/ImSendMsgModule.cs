namespace Lumo.App;

/// <summary>Says a line in the world.</summary>
[RequireCommand(typeof(ImSendMsgCommand))]
public class ImSendMsgModule()
    : NetWorkModule(LumoNotification.SEND_IMMESSAGE_REQUEST, LumoNotification.RECEIVE_IMMESSAGE_RESPONSE);
