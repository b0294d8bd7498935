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
    ulong _rebuilding;

    /// <param name="parameters">With true behind the request, its answer rebuilds the world.</param>
    public override void SendRequest(params object?[]? parameters)
    {
        base.SendRequest(parameters);
        if (parameters is [_, true]) _rebuilding = Sent;
    }

    public void RebuildWorld(UserWorldInfo? userWorldInfo) =>
        App.RetrieveProxy<RebuildWorldProxy>()?.ParseData(userWorldInfo);

    /// <summary>At once: pushes right behind the answer tell of what has changed since.</summary>
    protected override void OnResponse(ResponseAck reply)
    {
        if (reply.ack == _rebuilding && reply is { result: true, data: GetUserWorldInfoResp place })
            RebuildWorld(place.UserWorldInfo);
        base.OnResponse(reply);
    }
}
