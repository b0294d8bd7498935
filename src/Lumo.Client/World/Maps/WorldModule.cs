/*
 * Handles two server messages about the map. A changed map brings a toast when it is locked and
 * otherwise goes to WorldManager as new map info, while a map gone offline makes the user quit the
 * room.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Data;
using Lumo.App.Net.TCP;
using Lumo.App.Panel;
using Lumo.App.Produce;

namespace Lumo.App;

/// <summary>The map is described anew, or closes.</summary>
[RequireCommand(typeof(MapInfoChangePushCommand))]
[RequireCommand(typeof(MapOfflinePushCommand))]
public class WorldModule : ControllerModule;

[ReceiveNoti(LumoNotification.RECEIVE_MAPINFOCHANGE_PUSH)]
[ProtoDeserialization(typeof(MapInfoChangePushReq), LumoMsgType.None, LumoMsgType.MapInfoChangePushReq)]
public class MapInfoChangePushCommand : PushCommand<MapInfoChangePushReq>
{
    const float LockedSeconds = 5;

    protected override void OnPush(MapInfoChangePushReq push, ulong seq)
    {
        // The info of a locked map is not passed on to WorldManager. A push without map info takes
        // neither branch and is only acknowledged.
        if (push.MapInfo?.Status == MapStatus.Lock) UIDialogManager.Instance.Toast(push.MapInfo.Toast, LockedSeconds);
        else if (push.MapInfo != null) WorldManager.Instance.UpdateMapInfo(push.MapInfo);
        Acknowledge(seq);
    }
}

[ReceiveNoti(LumoNotification.RECEIVE_MAPOFFLINE_PUSH)]
[ProtoDeserialization(typeof(MapOfflinePushReq), LumoMsgType.None, LumoMsgType.MapOfflinePushReq)]
public class MapOfflinePushCommand : PushCommand<MapOfflinePushReq>
{
    protected override void OnPush(MapOfflinePushReq push, ulong seq)
    {
        // Nobody is moved when the push names another map than the current one, or when the user
        // is not in a world room.
        if (push.MapId == WorldManager.Instance.MapId && UserRoom.IsWorld)
            RoomManager.Instance.ActiveRoom!.QuitRoom(QuitReason.mapOffline);
        Acknowledge(seq);
    }
}
