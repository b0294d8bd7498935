namespace Lumo.App;

/// <summary>Reports where a cable car is.</summary>
[RequireCommand(typeof(UpdateElementViewStatusCommand))]
[RequireProxy(typeof(UpdateElementViewStatusProxy))]
public class UpdateElementViewStatusModule() : NetWorkModule(
    LumoNotification.SEND_UPDATEELEMENTVIEWSTATUS_REQUEST,
    LumoNotification.RECEIVE_UPDATEELEMENTVIEWSTATUS_RESPONSE);
