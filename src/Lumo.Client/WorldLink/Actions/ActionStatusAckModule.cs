namespace Lumo.App;

/// <summary>Answers a status push. The parameter is a <see cref="ResponseAck"/> with the push's number.</summary>
[RequireCommand(typeof(ActionStatusAckCommand))]
public class ActionStatusAckModule()
    : NetWorkModule(LumoNotification.SEND_ACTIONSTATUS_ACK, LumoNotification.RECEIVE_ACTIONSTATUS_ACK);
