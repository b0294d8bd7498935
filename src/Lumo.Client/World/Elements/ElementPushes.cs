using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;
using Lumo.App.Produce;
using Lumo.NativeServices;

namespace Lumo.App;

/// <summary>The map to which a portal leads.</summary>
public record PortalChangeData(MapInfo? mapInfo, ulong portalID);

[ReceiveNoti(LumoNotification.RECEIVE_PORTALINFOCHANGE_PUSH)]
[ProtoDeserialization(typeof(PortalMapInfoPushReq), LumoMsgType.None, LumoMsgType.PortalMapInfoPushReq)]
public class PortalMapInfoPushCommand : PushCommand<PortalMapInfoPushReq>
{
    protected override void OnPush(PortalMapInfoPushReq push, ulong seq) =>
        SendNotification(LumoNotification.PORTALINFOCHANGE, new PortalChangeData(push.MapInfo, push.PortalId));
}

/// <summary>Who uses the things on the map, and how they are now.</summary>
[ReceiveNoti(LumoNotification.RECEIVE_ROOMELEMENTINFOCHANGE_PUSH)]
[ProtoDeserialization(typeof(RoomElementInfoChangePushReq), LumoMsgType.None, LumoMsgType.RoomElementInfoChangePushReq)]
public class RoomElementInfoChangePushCommand : PushCommand<RoomElementInfoChangePushReq>
{
    protected override void OnPush(RoomElementInfoChangePushReq push, ulong seq)
    {
        foreach (var element in push.RoomElementInfo)
        {
            WorldManager.Instance.UpdateElementData(element);
            if (element.RoomDoorInfo?.ViewStatus == ElementViewStatus.DoorOpen)
                LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.WORLD_DOOR_OPEN, "gate_id", () => $"{element.Id}");
        }

        Proxy<RoomElementInfoChangeProxy>().ParseData(push.RoomElementInfo);
        Acknowledge(seq);
    }
}

/// <summary>Things appear on the map, change or go. What is meant for another map is only acknowledged.</summary>
[ReceiveNoti(LumoNotification.RECEIVE_MAPELEMENTUPDATE_PUSH)]
[ProtoDeserialization(typeof(MapElementInfoChangePushReq), LumoMsgType.None, LumoMsgType.MapElementInfoChangePushReq)]
public class MapElementChangePushCommand : PushCommand<MapElementInfoChangePushReq>
{
    protected override void OnPush(MapElementInfoChangePushReq push, ulong seq) => Apply(push, seq).Forget();

    async Task Apply(MapElementInfoChangePushReq push, ulong seq)
    {
        var (world, stage) = (WorldManager.Instance, BackgroundChangeControl.Instance);
        if (push.MapId == world.MapId)
        {
            foreach (var element in push.ElementChange) await stage.CreatMapElement(element);
            foreach (var elementId in push.ElementOffline)
            {
                world.RemoveElementData(elementId);
                stage.DestoryMapElement(elementId);
            }

            foreach (var element in push.RoomElementInfo) world.UpdateElementData(element);
            Proxy<RoomElementInfoChangeProxy>().ParseData(push.RoomElementInfo);
        }

        Acknowledge(seq);
    }
}
