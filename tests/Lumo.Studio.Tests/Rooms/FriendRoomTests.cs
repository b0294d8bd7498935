using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Produce;
using Lumo.Protocol.Rooms;

namespace Lumo.Client.Tests;

public class FriendRoomTests : ClientTest
{
    readonly LumoRoomMultipleFriend _room;

    public FriendRoomTests()
    {
        LoadDemo();
        AllowLogged("LoadPlayer Failed");
        _room = (LumoRoomMultipleFriend)RoomManager.Instance.CreateRoom(RoomMode.multiple_friend, new())!;
    }

    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    /// <summary>Who comes after a take else sees the marks of those who were ready for it.</summary>
    [Fact]
    public void A_guest_is_ready_for_one_take()
    {
        _room.SayReady(true);
        _room.BeginTake();
        Assert.Equal(false, Network.RoomService.Self.Properties[LumoNetworkManager.async_player_ready]);
    }

    /// <summary>The last host has left while publishing, and had closed the room for the take.</summary>
    [Fact]
    public void A_new_host_can_invite_friends()
    {
        var service = Network.RoomService;
        service.ConnectAs(Server, "Mira");
        Until(() => service.IsReady);
        using var host = new RoomPeer(Server.Endpoints.Rooms);
        Finish(host.GreetAsync(Server));
        Finish(host.AskAsync(new() { Enter = new() { How = How.Create, Name = "friends", Options = new() { Limit = 4 } } }));
        service.Enter("friends");
        Until(() => service.IsInRoom);
        host.Send(new() { Room = new() { SetOpen = true } });
        Until(() => !Network.IsOpenRoom);

        host.Send(new() { Leave = true });
        Until(() => Network.IsMasterClient);
        new Prepare_FreedomShoot_Global(_room).OnMasterClientSwitched(service.Room!.Own.UserId, 0);
        Until(() => Network.IsOpenRoom);
    }
}
