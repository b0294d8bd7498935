using Com.Orvin.Protobuf.World;
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Produce;

namespace Lumo;

public partial class LumoNetworkManager
{
    private static partial Task<bool> EnterInvitedWorld(
        GetMapInfoProxy.MapData? mapData, AcceptInvitationReq request) =>
        UserRoom.IsWorld
            ? WorldManager.Instance.EnterWorldMap((mapData, request))
            : RoomManager.Instance.CreateAndEnterRoom(
                RoomMode.world, new() { roomName = "WorldInvite", maxPlayerLimit = LumoRoomWorld.Capacity },
                prepareData: (mapData, request));

    private static partial void QuitWorld(bool unreachable) => RoomManager.Instance.ActiveRoom?.QuitRoom(
        unreachable ? QuitReason.socketError : QuitReason.roomDisappear);
}
