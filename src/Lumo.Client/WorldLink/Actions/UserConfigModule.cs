namespace Lumo.App;

/// <summary>Tells whether the user's actions repeat.</summary>
[RequireCommand(typeof(UserConfigCommand))]
public class UserConfigModule()
    : NetWorkModule(LumoNotification.SEND_UserConfig_REQUEST, LumoNotification.RECEIVE_UserConfig_RESPONSE);
