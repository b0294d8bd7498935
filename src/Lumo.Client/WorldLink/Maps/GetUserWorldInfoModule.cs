using Com.Orvin.Protobuf.World;

namespace Lumo.App;

/// <summary>Asks for the place that the server holds for the user.</summary>
[RequireCommand(typeof(GetUserWorldInfoCommand))]
[RequireProxy(typeof(ActionStatusPushProxy))]
[RequireProxy(typeof(RebuildWorldProxy))]
[RequireProxy(typeof(RoomElementInfoChangeProxy))]
public class GetUserWorldInfoModule()
    : NetWorkModule(LumoNotification.SEND_GETUSERWORLDINFO_REQUEST, LumoNotification.RECEIVE_GETUSERWORLDINFO_REQUEST)
{
    public void RebuildWorld(UserWorldInfo? userWorldInfo) =>
        App.RetrieveProxy<RebuildWorldProxy>()?.ParseData(userWorldInfo);
}
