namespace Lumo.App;

/// <summary>Signs the connection in with the stored user token, whatever parameters it is given.</summary>
[RequireCommand(typeof(LumoLoginCommand))]
[RequireProxy(typeof(LumoLoginProxy))]
public class LumoLoginModule()
    : NetWorkModule(LumoNotification.SEND_LOGIN_REQUEST, LumoNotification.RECEIVE_LOGIN_RESPONSE)
{
    public override void SendRequest(params object?[]? parameters) =>
        base.SendRequest(LocalDataStore.Instance.GetString(LocalDataStore.UserTokenKey));
}
