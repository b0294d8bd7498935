namespace Lumo.App;

/// <summary>Pays for an action, or declines to.</summary>
[RequireCommand(typeof(PayForActionCommand))]
public class PayForActionModule()
    : NetWorkModule(LumoNotification.SEND_PAYFORACTION_REQUEST, LumoNotification.RECEIVE_PAYFORACTION_RESPONSE);
