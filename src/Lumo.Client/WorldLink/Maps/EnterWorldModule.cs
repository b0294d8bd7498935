namespace Lumo.App;

/// <summary>Enters a map.</summary>
[RequireCommand(typeof(EnterWorldCommand))]
[RequireProxy(typeof(RoomElementInfoChangeProxy))]
[RequireProxy(typeof(EnterWorldProxy))]
[RequireProxy(typeof(ActionStatusPushProxy))]
[RequireProxy(typeof(RebuildWorldProxy))]
public class EnterWorldModule()
    : NetWorkModule(LumoNotification.SEND_ENTERWORLD_REQUEST, LumoNotification.RECEIVE_ENTERWORLD_RESPONSE);
