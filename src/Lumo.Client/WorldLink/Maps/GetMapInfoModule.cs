namespace Lumo.App;

/// <summary>Asks for a map and its elements.</summary>
[RequireCommand(typeof(GetMapInfoCommand))]
[RequireProxy(typeof(GetMapInfoProxy))]
public class GetMapInfoModule()
    : NetWorkModule(LumoNotification.SEND_GETWORLDINFO_REQUEST, LumoNotification.RECEIVE_GETWORLDINFO_RESPONSE);
